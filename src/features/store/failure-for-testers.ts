import { device } from '#/platform/device'
import { packageInfo } from '#/platform/runtime'

import { paymentEnvironment } from './purchases/payment-environment'

/**
 * Adds details about the build to an error message, if the application is a test build: not installed from a store, and
 * without production payments. Otherwise returns the message unchanged. Never rejects.
 */
export async function failureForTesters(message: string): Promise<string> {
  try {
    const [environment, installer] = await Promise.all([paymentEnvironment(), (await device()).installer()])
    if (environment === 'production' || installer !== null) return message
    const { name, version, build } = await packageInfo()
    return [
      `환경: ${environment}`,
      '플랫폼: Android',
      '설치 스토어: null',
      `앱 이름: ${name}`,
      `버전: ${version} (${build})`,
      '디버그 모드: false',
      '',
      `오류: ${message}`,
    ].join('\n')
  } catch {
    return message
  }
}
