/** Abbreviations and the UTC offset in hours for which each is right. Many zones have another offset in summer. */
const abbreviations: Readonly<Record<string, readonly [name: string, hours: number]>> = {
  'Asia/Seoul': ['KST', 9],
  'Asia/Tokyo': ['JST', 9],
  'Asia/Shanghai': ['CST', 8],
  'Asia/Hong_Kong': ['HKT', 8],
  'Asia/Singapore': ['SGT', 8],
  'Asia/Bangkok': ['ICT', 7],
  'Asia/Jakarta': ['WIB', 7],
  'Asia/Kolkata': ['IST', 5.5],
  'Asia/Dubai': ['GST', 4],
  'Asia/Riyadh': ['AST', 3],
  'America/New_York': ['EST', -5],
  'America/Los_Angeles': ['PST', -8],
  'America/Chicago': ['CST', -6],
  'America/Denver': ['MST', -7],
  'America/Anchorage': ['AKST', -9],
  'America/Hawaii': ['HST', -10],
  'America/Toronto': ['EST', -5],
  'America/Vancouver': ['PST', -8],
  'Europe/London': ['GMT', 0],
  'Europe/Berlin': ['CET', 1],
  'Europe/Paris': ['CET', 1],
  'Europe/Rome': ['CET', 1],
  'Europe/Madrid': ['CET', 1],
  'Europe/Amsterdam': ['CET', 1],
  'Europe/Moscow': ['MSK', 3],
  'Africa/Lagos': ['WAT', 1],
  'Africa/Cairo': ['EET', 2],
  'Africa/Johannesburg': ['SAST', 2],
  'America/Sao_Paulo': ['BRT', -3],
  'America/Argentina/Buenos_Aires': ['ART', -3],
  'America/Santiago': ['CLT', -4],
  'America/Bogota': ['COT', -5],
  'America/Lima': ['PET', -5],
  'Australia/Sydney': ['AEDT', 11],
  'Australia/Melbourne': ['AEDT', 11],
  'Australia/Perth': ['AWST', 8],
  'Pacific/Auckland': ['NZDT', 13],
  'Pacific/Fiji': ['FJT', 12],
  'Pacific/Honolulu': ['HST', -10],
  'Asia/Tehran': ['IRST', 3.5],
  'Asia/Kabul': ['AFT', 4.5],
  'Asia/Kathmandu': ['NPT', 5.75],
  'Asia/Dhaka': ['BST', 6],
  'Asia/Karachi': ['PKT', 5],
  'Asia/Tashkent': ['UZT', 5],
  'Asia/Yekaterinburg': ['YEKT', 5],
  'Asia/Novosibirsk': ['NOVT', 7],
  'Asia/Krasnoyarsk': ['KRAT', 7],
  'Asia/Irkutsk': ['IRKT', 8],
  'Asia/Yakutsk': ['YAKT', 9],
  'Asia/Vladivostok': ['VLAT', 10],
  'Asia/Magadan': ['MAGT', 11],
  'Asia/Kamchatka': ['PETT', 12],
  // Former names of zones, which some browsers still return.
  'Asia/Calcutta': ['IST', 5.5],
  'Asia/Katmandu': ['NPT', 5.75],
  'America/Buenos_Aires': ['ART', -3],
}

/** Formats a UTC offset in minutes as "GMT+9" or "GMT-3:30". */
const gmtOffsetLabel = (offset: number) => {
  const minutes = Math.abs(offset)
  const rest = minutes % 60
  return `GMT${offset < 0 ? '-' : '+'}${Math.floor(minutes / 60)}${rest ? `:${String(rest).padStart(2, '0')}` : ''}`
}

const { Temporal } = globalThis as { Temporal?: { readonly Now: { timeZoneId(): string } } }

/** Prefers `Temporal`, if the web view has it: the first object of `Intl` takes 60 ms on a low-end phone. */
const deviceZone = () => Temporal?.Now.timeZoneId() ?? Intl.DateTimeFormat().resolvedOptions().timeZone

/** Returns "KST", or "GMT+9" if the zone has no abbreviation for this UTC offset in minutes. */
export function timezoneAbbreviation(offset: number, zone = deviceZone()): string {
  if (/^[^/]{1,5}$/.test(zone)) return zone
  const [name, hours] = abbreviations[zone] ?? []
  return name && hours === offset / 60 ? name : gmtOffsetLabel(offset)
}
