const messages = {
  invalid_token: '유효하지 않은 토큰입니다.',
  network_error: '네트워크 연결을 확인해주세요.',
  unsupported_provider: '지원하지 않는 로그인 방식입니다: ',
  unknown: '알 수 없는 오류가 발생했습니다.',
  canceled: '인증이 취소되었습니다.',
} as const

export type SignInFailure = keyof typeof messages

/** Why somebody could not be signed in; the message is for the person. */
export class QuorviAuthException extends Error {
  override readonly name = 'QuorviAuthException'

  constructor(
    readonly code: SignInFailure,
    provider = '',
  ) {
    super(messages[code] + provider)
  }

  override toString() {
    return `${this.name}: ${this.message} (code: ${this.code})`
  }
}
