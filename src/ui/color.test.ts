/*
 * Checks the colour functions with fixed examples, covering alpha, decimal input and rejected
 * formats.
 */
import { expect, test } from 'vitest'

import { accessibleOnWhite, configuredColor, contrastTextColorFor } from './color'

// The second text is the first number in decimal. 123456 is 0x0001E240, so its alpha is 00.
test.each([
  ['0xFF6C00F5', '#6c00f5'],
  ['4285268213', '#6c00f5'],
  ['0x006C00F5', '#6c00f500'],
  ['123456', '#01e24000'],
])('parses the configured colour %s as %s', (text, css) => expect(configuredColor(text)).toBe(css))

test.each(['#6C00F5', '6C00F5', ''])('rejects "%s" as a configured colour', (text) =>
  expect(() => configuredColor(text)).toThrow(SyntaxError),
)

// Alpha cc is 0.8, so red 83 becomes 255 - 172 * 0.8, about 117 or 75 in hex.
test.each([
  ['#6c00f5', '#6c00f5'],
  ['#ff0266', '#e1025a'],
  ['#5329cccc', '#7554d6'],
])('%s as text on white becomes %s', (color, expected) => expect(accessibleOnWhite(color)).toBe(expected))

test.each([
  ['#5329cc', '#ffffff'],
  ['#ffd0b5', '#000000'],
  ['#5329cc20', '#000000'],
])('the text colour on %s is %s', (background, text) => expect(contrastTextColorFor(background)).toBe(text))
