/**
 * What each deployment sets for itself. These are the values for development: they point at the stand-in server.
 * A deployment edits this file, or builds with another in its place. None of them is a secret.
 */
export const deployment = {
  /** The gateway directory; ends with "/". */
  gatewayUrl: 'http://localhost:8088/HarbelSimplified/',
  /** Nothing reads it. The stores know the application by `applicationId`. */
  appId: '5d0c7a1e',
  /** The application's id in the phones' application stores. */
  applicationId: 'com.example.dealership.sales',
  appName: '商用车销售助手',
  /** As the users read it under 关于. */
  version: { target: '2.2', build: 2.2 },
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
  /** Whether the pictures are fetched by https. */
  avatarSsl: false,
  /** The address to which new pictures are uploaded. */
  avatarUploadUrl: 'http://localhost:8088/avatar/',
  /** Application key of the push service; empty: no notices. */
  pushAppKey: '',
  /** Web access key of the map service; empty: no map script is loaded. */
  mapKey: 'development',
  /**
   * The map vendor's own script is at https://api.map.baidu.com/api. The stand-in server's script only draws outlines.
   */
  mapScriptUrl: 'http://localhost:8088/map/script',
  /** Directions are shown by the map vendor's application, or by its web page on phones without the application. */
  navigation: {
    ios: 'baidumap://map',
    android: 'bdapp://map',
    androidPackage: 'com.baidu.BaiduMap',
    web: 'https://api.map.baidu.com',
    /** Tells the map vendor which application sends the user, such as "company.application". Empty: it isn't told. */
    source: '',
  },
  /** The address that announces newer page code; it must begin with https. Empty: the page code is never updated. */
  codeManifestUrl: '',
};
