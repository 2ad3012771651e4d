import { int, json, record, type RecordOf } from '#/core/record'

/** For each platform the newest version, the oldest one allowed and where to get it. */
export const AppVersionModel = record('AppVersionModel', {
  id: int,
  ios: json,
  android: json,
  macos: json,
  windows: json,
  linux: json,
})
export type AppVersionModel = RecordOf<typeof AppVersionModel>
