/** By codes of the phone's plugins, or by what they say. Whoever refused a permission reads which, and where to allow it. */
const explanations: readonly [RegExp, string][] = [
  [/CAMR-0003|denied access to camera/, '请在手机设置中允许使用相机'],
  [/CAMR-0005|FLTR-0006/, '请在手机设置中允许访问照片和存储空间'],
  [/GLOC-000[38]/, '定位失败，请在手机设置中允许定位'],
  [/GLOC-00(07|09|17)/, '定位失败，请在手机设置中打开定位服务'],
  [/GLOC/, '定位失败'],
];

/** What a user reads of a plugin's failure. Most mean nothing to him. */
export function explanationOf(failure: unknown): string | undefined {
  const { code, message } = Object(failure) as { code?: unknown; message?: unknown };
  return explanations.find(([codes]) => codes.test(`${String(code)} ${String(message)}`))?.[1];
}
