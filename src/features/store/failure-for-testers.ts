import { device } from '#/platform/device'
import { packageInfo } from '#/platform/runtime'

import { paymentEnvironment } from './purchases/payment-environment'

/** A failure as testers read it: an application that came from no store tells what it is. Everybody else reads the message. */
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
