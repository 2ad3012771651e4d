import { int, json, record, type RecordOf } from '#/core/record'

/** Each platform has its latest version, the minimum version and the URL of the download. */
export const AppVersionModel = record('AppVersionModel', {
  id: int,
  ios: json,
  android: json,
  macos: json,
  windows: json,
  linux: json,
})
export type AppVersionModel = RecordOf<typeof AppVersionModel>
