/**
 * What each deployment sets for itself. These are the values for development: they point at the stand-in server.
 * A deployment edits this file, or builds with another in its place. None of them is a secret.
 */
export const deployment = {
  /** The gateway directory; ends with "/". */
  gatewayUrl: 'http://localhost:8088/HarbelSimplified/',
  appId: '5d0c7a1e',
  /** Under which the phone's stores know the application. */
  applicationId: 'com.example.dealership.sales',
  appName: '商用车销售助手',
  /** Offers the two test servers in the list of companies. */
  debug: false,
  debugServerUrl: 'http://localhost:8094',
  localServerUrl: 'http://localhost:8080/',
  feedback: {
    email: 'support@example.com',
    website: 'https://www.example.com',
    wechat: 'example-support',
  },
  /** Host name of the storage that keeps the users' pictures. */
  avatarHost: 'localhost:8088',
  /** Where it takes new ones. */
  avatarUploadUrl: 'http://localhost:8088/avatar/',
  /** Application key of the push service; empty: no notices. */
  pushAppKey: '',
  /** Web access key of the map service; empty: no map script is loaded. */
  mapKey: 'development',
  /** The vendor's is https://api.map.baidu.com/api; this one draws outlines only. */
  mapScriptUrl: 'http://localhost:8088/map/script',
  /** The map vendor's applications, and its page for phones without one: where ways are shown. */
  navigation: {
    ios: 'baidumap://map',
    android: 'bdapp://map',
    androidPackage: 'com.baidu.BaiduMap',
    web: 'https://api.map.baidu.com',
    /** By which the vendor knows who sends it users, such as "company.application"; empty: it isn't told. */
    source: '',
  },
  /** Where newer page code is announced; only an https address is asked. Empty: never. */
  codeManifestUrl: '',
};
