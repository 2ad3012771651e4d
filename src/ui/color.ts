// Colours are CSS texts, #5329cc or #5329cc80; here they are measured and mixed.

type Channels = readonly [red: number, green: number, blue: number]

const hex = (byte: number) => byte.toString(16).padStart(2, '0')
const toCss = (channels: Channels) => `#${channels.map(hex).join('')}`
const scale = ([red, green, blue]: Channels, factor = 1): Channels => [
  Math.round(red * factor),
  Math.round(green * factor),
  Math.round(blue * factor),
]

/** Reads the configuration's "0xFF5329CC" or the same number in decimal: alpha, red, green, blue. */
export function configuredColor(text: string): string {
  const [, sign, digits] = /^\s*([+-]?)(0x[\da-f]+|\d+)\s*$/i.exec(text) ?? []
  if (!digits) throw new SyntaxError(`"${text}" is not a colour such as 0xFF5329CC`)
  const value = Number(BigInt.asUintN(32, sign === '-' ? -BigInt(digits) : BigInt(digits)))
  const [alpha, ...channels] = [24, 16, 8, 0].map((shift) => hex((value >>> shift) & 0xff))
  return `#${channels.join('')}${alpha === 'ff' ? '' : alpha}`
}

/** What is seen when the colour lies on white. */
function overWhite(color: string): Channels {
  const digits = /^#([\da-f]{3}|[\da-f]{6}|[\da-f]{8})$/i.exec(color)?.[1]
  if (!digits) throw new SyntaxError(`"${color}" is not a colour such as #5329cc`)
  const long = digits.length === 3 ? digits.replaceAll(/./g, '$&$&') : digits
  const [red, green, blue, alpha = 255] = long.match(/../g)!.map((byte) => Number.parseInt(byte, 16))
  const mix = (byte = 0) => 255 - (255 - byte) * (alpha / 255)
  return [mix(red), mix(green), mix(blue)]
}

function luminance(channels: Channels): number {
  const [red, green, blue] = channels.map((byte) => {
    const part = byte / 255
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!
}

const againstWhite = (channels: Channels) => 1.05 / (luminance(channels) + 0.05)
const againstBlack = (channels: Channels) => (luminance(channels) + 0.05) / 0.05

/** Black or white, whichever is read better on the colour. */
export function contrastTextColorFor(color: string): string {
  const ground = overWhite(color)
  return againstBlack(ground) >= againstWhite(ground) ? '#000000' : '#ffffff'
}

const enough = 4.8

/** The colour itself, or the lightest darker shade of it that can be read on white. */
export function accessibleOnWhite(color: string): string {
  const ground = scale(overWhite(color))
  if (againstWhite(ground) >= enough) return toCss(ground)
  let [low, high] = [0, 1]
  let best: Channels = [0, 0, 0]
  for (let step = 0; step < 24; step++) {
    const middle = (low + high) / 2
    const candidate = scale(ground, middle)
    if (againstWhite(candidate) >= enough) [best, low] = [candidate, middle]
    else high = middle
  }
  return toCss(best)
}
