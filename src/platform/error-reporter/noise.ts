import type { ReportedException } from './report'

const wrappedNetworkNoise = [
  'NetworkError',
  'SocketException',
  'HandshakeException',
  'Failed host lookup',
  'Connection closed',
  'Connection reset',
  'Connection terminated',
  'TimeoutException',
  'Software caused connection abort',
  'Connection abort',
  'Connection failed',
  'Network is unreachable',
]

/** Types that only mean that the network or an ad was not available. */
const noisyTypes = new Set([
  'HTTPClientError',
  'NetworkError',
  'ClientException',
  'OSError',
  'HttpException',
  'SocketException',
  'HandshakeException',
  'TlsException',
  'AuthRetryableFetchException',
  'LoadAdError',
  'AdError',
  'AuthSessionMissingException',
])

/** By type: a report is noise if its text contains one of these. */
const noisyTexts: Readonly<Record<string, readonly string[]>> = {
  FunctionException: [
    'ACCOUNT_DELETED',
    'SIGNUP_UNVERIFIED',
    '502',
    '503',
    '504',
    'SUPABASE_EDGE_RUNTIME_ERROR',
    ...wrappedNetworkNoise,
  ],
  PostgrestException: ['row-level security policy', 'DOCTYPE', '502', 'JWT expired', ...wrappedNetworkNoise],
  String: ['광고 로드 실패', '광고 로드 시간 초과', ...wrappedNetworkNoise],
  TypeError: ['Null check operator used on a null value'],
  PlatformException: ['BAD_DECRYPT'],
  SqfliteDatabaseException: ['SQLITE_FULL', 'disk is full', 'unable to open database file'],
  AuthException: ['Code verifier could not be found'],
  AuthApiException: ['statusCode: 429', 'User is banned', 'user_banned'],
}

const hangs = new Set(['App Hanging', 'ApplicationNotResponding'])

/** Parts of the function names in third-party libraries for ads and links. */
const sdkMarkers = [
  'PAG',
  'GAD_',
  'GADAudio',
  'GADRewarded',
  'GADInterstitial',
  'Tapjoy',
  'TJPlacement',
  'Branch',
  'bytedance',
]

const containsAny = (text: string, parts: readonly string[] = []) => parts.some((part) => text.includes(part))

/** Whether a report is useless, because an unstable network or a third-party library has caused the error. */
export function isReportNoise(
  type: string,
  value: string,
  reportingEnabled: boolean,
  functions: readonly string[],
): boolean {
  if (!reportingEnabled || noisyTypes.has(type) || containsAny(value, noisyTexts[type])) return true
  if (type === 'PlatformException') return value.includes('already_active') && value.includes('Image picker')
  if (type === 'AuthApiException') return value.toLowerCase().includes('refresh token')
  return hangs.has(type) && functions.some((name) => containsAny(name, sdkMarkers))
}

const isSdkOnlyAnr = ({ type, frames }: ReportedException): boolean =>
  type === 'ApplicationNotResponding' && frames.length > 0 && !frames.some(({ inApp }) => inApp)

/** Keeps one in ten events. The 32-bit FNV-1a hash of the id decides, so an id always has the same result. */
export function keepSampledEvent(id: string): boolean {
  let hash = 0x811c9dc5
  for (let index = 0; index < id.length; index++) hash = Math.imul(hash ^ id.charCodeAt(index), 16777619)
  return (hash >>> 0) / 2 ** 32 < 0.1
}

/** `id` has 32 hexadecimal digits and decides whether a sampled report is sent. */
export function isWorthSending(exception: ReportedException, reportingEnabled: boolean, id: string): boolean {
  const { type, value, frames } = exception
  const functions = frames.map((frame) => frame.function)
  if (isReportNoise(type, value, reportingEnabled, functions)) return false
  return !isSdkOnlyAnr(exception) || keepSampledEvent(id)
}
