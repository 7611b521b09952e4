/*
 * Arranges the deployment's values into one settings object and gives them out by key. Derived
 * texts are put together once, when the module is loaded.
 */
import { deployment } from './deployment';

/**
 * The key is encoded because it becomes part of a query: "a&b" is sent as "a%26b". The callback's
 * name must equal `callbackName` in the settings below.
 */
const mapScript = `${deployment.mapScriptUrl}?v=3.0&ak=${encodeURIComponent(deployment.mapKey)}&callback=baiduMapInit`;

/**
 * `location.baidu` is null without a map key, so readers must check it first. `avatarSsl` sets
 * both `ssl` and the scheme of `baseUri`, which keeps the two in step.
 */
const settings = {
  gateway_base_url: deployment.gatewayUrl,
  app_id: deployment.appId,
  version: deployment.version,
  debug: deployment.debug,
  name: deployment.appName,
  feedback: deployment.feedback,
  debugServer: {
    companyName: 'Brannock内部测试',
    companyNo: 'QuorvelDeveloper',
    serverUrl: deployment.debugServerUrl,
  },
  localServer: {
    companyName: '本地测试',
    companyNo: 'LocalhostDeveloper',
    serverUrl: deployment.localServerUrl,
  },
  storage: {
    qiniu: {
      avatar: {
        domain: deployment.avatarHost,
        baseUri: `${deployment.avatarSsl ? 'https' : 'http'}://${deployment.avatarHost}/avatar/`,
        ssl: deployment.avatarSsl,
        uploadUrl: deployment.avatarUploadUrl,
      },
    },
  },
  notice: { jpush: { appKey: deployment.pushAppKey } },
  location: {
    baidu: deployment.mapKey
      ? {
          web: { ak: deployment.mapKey, script: mapScript, callbackName: 'baiduMapInit' },
          plugins: [] as string[],
        }
      : null,
  },
  navigation: deployment.navigation,
  /** Updates of the page code, which need no new installation. */
  update: { manifest: deployment.codeManifestUrl },
  upload: { prefix: 'Uploads/' },
  download: { path: 'Download' },
};

/** Settings that are fixed when the application is built. */
export const AppConfig = {
  // The result's type follows from the key. Objects are given out as they are and not copied, so a
  // change made by one caller would reach the others.
  get<Key extends keyof typeof settings>(key: Key): (typeof settings)[Key] {
    return settings[key];
  },
};
