/*
 * Decides at the start whether the device is shut out: either it looks like a virtual one or the
 * backend lists a ban for it. Both checks run side by side and turn their own failures into "no",
 * so an outage locks nobody out. Reports and the network probe run beside the decision, which
 * never waits for them.
 */
import { ConfigService } from '#/backend/remote-config'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { device, type AndroidBuild, type AndroidDevice } from '#/platform/device'
import { errorReporter } from '#/platform/error-reporter'
import { isNative, platform } from '#/platform/runtime'

import { isDeviceBanned } from './bans'
import { getDeviceFingerprint } from './fingerprint'
import { inspectDevice, keywordKeys, type Suspicions } from './virtual-device'

const notFound = '감지되지 않음'
/**
 * An empty list is reported as the "not detected" text instead of an empty object.
 */
const reasons = (found: readonly string[]) => (found.length > 0 ? { suspicious_reasons: found } : notFound)

async function reportVirtualDevice(build: AndroidBuild, cpuInfo: string, found: Suspicions): Promise<void> {
  const { manufacturer, model, hardware, board, bootloader, fingerprint, host, isPhysicalDevice } = build
  // An entry is `false` where its list is empty, and the filter below removes it. With hardware
  // findings only, the type reads "하드웨어 체크".
  const labels = [found.build.length > 0 && '빌드 정보 체크', found.hardware.length > 0 && '하드웨어 체크']
  await errorReporter.captureMessage('⚠️ 가상 머신 감지 ⚠️', 'warning', {
    contexts: {
      detection_report: {
        summary: {
          detection_type: labels.filter(Boolean).join(', '),
          device_info: {
            manufacturer,
            model,
            hardware,
            board,
            bootloader,
            fingerprint,
            host,
            is_physical_device: isPhysicalDevice,
            processor_count: cpuInfo.match(/^\s*processor/gim)?.length ?? build.supportedAbis.length,
          },
        },
        detection_details: {
          build: reasons(found.build),
          hardware: reasons(found.hardware.length > 0 ? [...found.hardware, `전체 CPU 정보: ${cpuInfo}`] : []),
          network: notFound,
        },
      },
    },
  })
}

/** For the log only. The result does not depend on the network. */
async function logNetwork({ probeNetwork }: AndroidDevice): Promise<void> {
  try {
    // Without the limit, a probe that hangs would never leave a line in the log.
    logger.debug('Network', await withTimeout(1_000, probeNetwork(), 'Probing the network timed out'))
  } catch (error) {
    logger.debug('Probing the network failed', error)
  }
}

/** Never rejects: if the check fails, the device counts as a real one. */
async function isVirtualDevice(): Promise<boolean> {
  if (platform() !== 'android') return false
  // Developers work in emulators. In a browser the check runs, to show what production does.
  if (isNative() && import.meta.env.VITE_ENVIRONMENT !== 'prod') return false
  try {
    const current = await device()
    // Not awaited, so a slow probe does not delay the start. It needs no handler here, because the
    // function catches its own errors.
    void logNetwork(current)
    // Unreadable CPU info becomes an empty text and the check goes on with the rest. If the build
    // or the keywords fail, the whole check fails and the device counts as real.
    const [build, cpuInfo, keywords] = await Promise.all([
      current.androidBuild(),
      current.cpuInfo().catch(() => ''),
      ConfigService.getConfigs(keywordKeys),
    ])
    const found = inspectDevice(build, cpuInfo, keywords)
    // One finding in either list is enough to count as virtual.
    if (found.build.length + found.hardware.length === 0) return false
    logger.warning('Virtual device detected', found)
    // The report runs on its own with its own handler: the `catch` below does not see a promise
    // that is not awaited, and a failed report must not change the result.
    reportVirtualDevice(build, cpuInfo, found).catch((error: unknown) =>
      logger.error('Reporting the virtual device failed', error),
    )
    return true
  } catch (error) {
    logger.error('Checking for a virtual device failed', error)
    return false
  }
}

/**
 * Sends a report for either kind of ban. The tag `ban.virtual_device` tells them apart.
 */
async function reportDeviceBanned(isVirtual: boolean): Promise<void> {
  const tags = { 'ban.virtual_device': String(isVirtual), 'ban.device_id': await getDeviceFingerprint() }
  // The build is only extra information. If it cannot be read, the report goes out without the
  // device context.
  const build = await device()
    .then(({ androidBuild }) => androidBuild())
    .catch(() => undefined)
  const deviceContext = build && {
    manufacturer: build.manufacturer,
    model: build.model,
    hardware: build.hardware,
    sdk: build.version.sdkInt,
    release: build.version.release,
    is_physical_device: build.isPhysicalDevice,
  }
  await errorReporter.captureMessage('Device banned detected', 'info', {
    tags,
    contexts: deviceContext && { device: deviceContext },
  })
}

export async function findDeviceBan(): Promise<boolean> {
  // Neither check rejects, so `Promise.all` waits for both results. The lookup of the ban gives up
  // after five seconds.
  const [isVirtual, isBanned] = await Promise.all([isVirtualDevice(), isDeviceBanned()])
  // The second value is the final decision, not the lookup alone: a virtual device without a
  // listed ban logs true for both.
  logger.info(`디바이스 상태 - 가상머신: ${isVirtual}, 차단: ${isVirtual || isBanned}`)
  if (!isVirtual && !isBanned) return false
  // The caller gets its answer without waiting for the report. A fingerprint that cannot be read
  // rejects the report and ends in this handler.
  reportDeviceBanned(isVirtual).catch((error: unknown) => logger.error('Reporting the device ban failed', error))
  return true
}
