/*
 * Collects what support needs to judge a ban into one JSON text: the fingerprint, the device info,
 * the settings of the emulator check and the build values. The query caches the text for the ban
 * screen.
 */
import { queryOptions } from '@tanstack/react-query'

import { device } from '#/platform/device'

import { getDeviceInfo } from './devices'
import { getDeviceFingerprint } from './fingerprint'

/** The settings of the emulator check, for support. */
const checks = {
  enableBuildCheck: true,
  enableHardwareCheck: true,
  enableNetworkCheck: false,
  enableSamsungStrictCheck: false,
  enableSentryReport: true,
  disableInDebugMode: true,
  isVMCheckDisabled: false,
}

/**
 * Picks single fields, so that the text holds only these, and at most ten of the system features.
 */
async function checkedInputs() {
  const build = await (await device()).androidBuild()
  // `device` is renamed, because a local constant of that name would hide the imported function
  // that the line above calls.
  const { manufacturer, model, brand, product, device: name, hardware, board, bootloader, fingerprint, host } = build
  const { sdkInt, release, codename, incremental } = build.version
  return {
    manufacturer,
    model,
    brand,
    product,
    device: name,
    hardware,
    board,
    bootloader,
    fingerprint,
    host,
    is_physical_device: build.isPhysicalDevice,
    version: { sdkInt, release, codename, incremental },
    supported32BitAbis: build.supported32BitAbis,
    supported64BitAbis: build.supported64BitAbis,
    systemFeatures_sample: build.systemFeatures.slice(0, 10),
  }
}

async function collectBanDiagnostics(): Promise<string> {
  // If the build values cannot be read, the entry is undefined and `JSON.stringify` leaves it out.
  // A failure of the fingerprint or the device info fails the whole query.
  const diagnostics = {
    device_id: await getDeviceFingerprint(),
    device_info: await getDeviceInfo(),
    vm_detection_config: checks,
    vm_referenced_inputs: await checkedInputs().catch(() => undefined),
  }
  return JSON.stringify(diagnostics, null, 2)
}

/** The text that a user of a banned device copies for support. */
export const banDiagnosticsProvider = queryOptions({
  queryKey: ['banDiagnosticsProvider'],
  queryFn: collectBanDiagnostics,
})
