import { now, toDate } from '#/core/date-time'

/** What people call their zone, the same in summer and winter. */
const abbreviations: Readonly<Record<string, string>> = {
  'Asia/Seoul': 'KST',
  'Asia/Tokyo': 'JST',
  'Asia/Shanghai': 'CST',
  'Asia/Hong_Kong': 'HKT',
  'Asia/Singapore': 'SGT',
  'Asia/Bangkok': 'ICT',
  'Asia/Jakarta': 'WIB',
  'Asia/Kolkata': 'IST',
  'Asia/Dubai': 'GST',
  'Asia/Riyadh': 'AST',
  'America/New_York': 'EST',
  'America/Los_Angeles': 'PST',
  'America/Chicago': 'CST',
  'America/Denver': 'MST',
  'America/Anchorage': 'AKST',
  'America/Hawaii': 'HST',
  'America/Toronto': 'EST',
  'America/Vancouver': 'PST',
  'Europe/London': 'GMT',
  'Europe/Berlin': 'CET',
  'Europe/Paris': 'CET',
  'Europe/Rome': 'CET',
  'Europe/Madrid': 'CET',
  'Europe/Amsterdam': 'CET',
  'Europe/Moscow': 'MSK',
  'Africa/Lagos': 'WAT',
  'Africa/Cairo': 'EET',
  'Africa/Johannesburg': 'SAST',
  'America/Sao_Paulo': 'BRT',
  'America/Argentina/Buenos_Aires': 'ART',
  'America/Santiago': 'CLT',
  'America/Bogota': 'COT',
  'America/Lima': 'PET',
  'Australia/Sydney': 'AEDT',
  'Australia/Melbourne': 'AEDT',
  'Australia/Perth': 'AWST',
  'Pacific/Auckland': 'NZDT',
  'Pacific/Fiji': 'FJT',
  'Pacific/Honolulu': 'HST',
  'Asia/Tehran': 'IRST',
  'Asia/Kabul': 'AFT',
  'Asia/Kathmandu': 'NPT',
  'Asia/Dhaka': 'BST',
  'Asia/Karachi': 'PKT',
  'Asia/Tashkent': 'UZT',
  'Asia/Yekaterinburg': 'YEKT',
  'Asia/Novosibirsk': 'NOVT',
  'Asia/Krasnoyarsk': 'KRAT',
  'Asia/Irkutsk': 'IRKT',
  'Asia/Yakutsk': 'YAKT',
  'Asia/Vladivostok': 'VLAT',
  'Asia/Magadan': 'MAGT',
  'Asia/Kamchatka': 'PETT',
  // Some browsers still know these zones by their former names.
  'Asia/Calcutta': 'IST',
  'Asia/Katmandu': 'NPT',
  'America/Buenos_Aires': 'ART',
}

/** Minutes ahead of Greenwich as "GMT+9" or "GMT-3:30". */
const gmtOffsetLabel = (offset: number) => {
  const minutes = Math.abs(offset)
  const rest = minutes % 60
  return `GMT${offset < 0 ? '-' : '+'}${Math.floor(minutes / 60)}${rest ? `:${String(rest).padStart(2, '0')}` : ''}`
}

const { Temporal } = globalThis as { Temporal?: { readonly Now: { timeZoneId(): string } } }

/** The first object of `Intl` costs a cheap phone 60 ms; newer web views know the zone without one. */
const deviceZone = () => Temporal?.Now.timeZoneId() ?? Intl.DateTimeFormat().resolvedOptions().timeZone

/** The short name of a time zone, of the device's own unless told otherwise: "KST", else "GMT+9". */
export const timezoneAbbreviation = (zone = deviceZone(), offset = -toDate(now()).getTimezoneOffset()) =>
  /^[^/]{1,5}$/.test(zone) ? zone : (abbreviations[zone] ?? gmtOffsetLabel(offset))
