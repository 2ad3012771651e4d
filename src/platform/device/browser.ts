import { Environment } from '#/platform/environment'

import type { AndroidBuild, AndroidDevice } from './android-device'

/** A typical phone. */
const build: AndroidBuild = {
  manufacturer: 'Maru',
  model: 'Maru A1',
  brand: 'maru',
  product: 'a1',
  device: 'a1',
  hardware: 'mr900',
  host: 'build-7',
  board: 'mr900',
  bootloader: 'A1-3',
  display: 'A1.250101',
  id: 'A1',
  tags: 'release-keys',
  type: 'user',
  fingerprint: 'maru/a1/a1:15/A1/3:user/release-keys',
  supportedAbis: ['arm64-v8a', 'armeabi-v7a'],
  supported32BitAbis: ['armeabi-v7a'],
  supported64BitAbis: ['arm64-v8a'],
  version: { sdkInt: 35, release: '15', codename: 'REL', incremental: '3', securityPatch: '2025-01-01' },
  systemFeatures: ['accelerometer', 'gyroscope', 'compass']
    .map((sensor) => `android.hardware.sensor.${sensor}`)
    .concat('android.hardware.touchscreen'),
  isPhysicalDevice: true,
}

interface Overrides extends Partial<AndroidBuild> {
  readonly androidId?: string
  readonly cpuInfo?: string
}

/** Values from `localStorage.androidDevice`, as JSON: `{"isPhysicalDevice": false}` simulates an emulator. */
const overrides = () => JSON.parse(localStorage.getItem('androidDevice') ?? '{}') as Overrides

/** A script cannot clear the browser's cache, but a response of the image server can. */
export async function clearPictureCache(): Promise<void> {
  const request = { mode: 'no-cors', credentials: 'include', cache: 'no-store' } as const
  await fetch(`${Environment.text('storage.cdn_url')}/forget`, request)
}

/** Simulates a phone for a browser that counts as one. */
export const device: AndroidDevice = {
  androidBuild: async () => ({ ...build, ...overrides() }),
  androidId: async () => overrides().androidId ?? null,
  installer: async () => 'com.android.vending',
  cpuInfo: async () => overrides().cpuInfo ?? 'Processor : AArch64\nprocessor : 0\nprocessor : 1',
  probeNetwork: async () => ({ ttl: null, macAddress: null }),
}
