/**
 * Messages by the code or the text of a plugin's failure. Where a permission is missing, they say which, and where to
 * allow it.
 */
const explanations: readonly [RegExp, string][] = [
  [/CAMR-0003|denied access to camera/, '请在手机设置中允许使用相机'],
  [/CAMR-0005|FLTR-0006/, '请在手机设置中允许访问照片和存储空间'],
  [/GLOC-000[38]/, '定位失败，请在手机设置中允许定位'],
  [/GLOC-00(07|09|17)/, '定位失败，请在手机设置中打开定位服务'],
  [/GLOC/, '定位失败'],
];

/** The message for a plugin's failure. Most failures have none, since their details would mean nothing to the user. */
export function explanationOf(failure: unknown): string | undefined {
  const { code, message } = Object(failure) as { code?: unknown; message?: unknown };
  return explanations.find(([codes]) => codes.test(`${String(code)} ${String(message)}`))?.[1];
}
