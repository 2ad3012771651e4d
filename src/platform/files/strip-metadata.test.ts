/*
 * Builds tiny images byte by byte, runs them through `stripMetadata` and compares the bytes that
 * come back. No image is decoded, so the parts need a valid structure but no real pixels. The JPEG
 * tests share the segments below, which have to come out unchanged.
 */
import { expect, test } from 'vitest'

import { stripMetadata } from './strip-metadata'

const text = (letters: string) => Array.from(letters, (letter) => letter.charCodeAt(0))
/**
 * The length counts its own two bytes but not the marker: three bytes of content give 5. Its high
 * byte is fixed at 0, so the content can have at most 253 bytes.
 */
const part = (kind: number, content: readonly number[]) => [0xff, kind, 0, content.length + 2, ...content]
const cleaned = async (bytes: readonly number[]) => [
  ...new Uint8Array(await (await stripMetadata(new File([Uint8Array.from(bytes)], 'a'))).arrayBuffer()),
]

const jpegStart = [0xff, 0xd8]
const tables = part(0xdb, [1, 2, 3])
const colorProfile = part(0xe2, text('ICC_PROFILE'))
/**
 * After the header come `ff 00`, an escaped data byte, and `ff d0`, a restart marker. Neither may
 * end the scan.
 */
const scan = [...part(0xda, [1]), 5, 0xff, 0, 6, 0xff, 0xd0, 7]
const end = [0xff, 0xd9]

test.each(['II', 'MM'])('removes the location of a JPEG and keeps its orientation (%s)', async (order) => {
  const number = (value: number) => (order === 'II' ? [value, 0] : [0, value])
  const long = (value: number) => (order === 'II' ? [value, 0, 0, 0] : [0, 0, 0, value])
  // One entry of 12 bytes: tag 0x112, type 3, count 1, then the value 6 and two bytes of padding.
  const orientation = [...(order === 'II' ? [0x12, 1] : [1, 0x12]), ...number(3), ...long(1), ...number(6), 0, 0]
  const exif = part(0xe1, [
    ...[...text('Exif'), 0, 0, ...text(order), ...number(42), ...long(8), ...number(1)],
    ...[...orientation, ...text('37.5N 127E')],
  ])
  const photo = [...jpegStart, ...exif, ...part(0xe1, text('http://ns')), ...part(0xfe, text('Seoul'))]
  const result = await cleaned([...photo, ...colorProfile, ...tables, ...scan, ...end, ...text('film')])
  // The start is 2 bytes of JPEG marker and the 36 bytes of the new EXIF segment.
  const [start, rest] = [result.slice(0, 38), result.slice(38)]
  expect(rest).toEqual([...colorProfile, ...tables, ...scan, ...end])
  // The orientation is byte 29 of that segment, after 20 bytes of headers and 9 of the entry, so 2
  // + 29 = 31.
  expect([start.slice(0, 4), start[31]]).toEqual([[0xff, 0xd8, 0xff, 0xe1], 6])
})

test('keeps the image data of a JPEG with fill bytes before its markers', async () => {
  const fill = [0xff, 0xff]
  // Fill bytes between segments are dropped, but these lie inside the scan, which is copied as it
  // is up to the end marker.
  const rest = [...scan, ...fill, 0xff, 0xd1, 8]
  const photo = [...jpegStart, ...fill, ...part(0xfe, text('Seoul')), ...fill, ...tables, ...fill, ...rest]
  expect(await cleaned([...photo, ...end])).toEqual([...jpegStart, ...tables, ...rest, ...end])
})

test('removes the metadata of a PNG, and does not change a GIF', async () => {
  const chunk = (kind: string, content: string) => [0, 0, 0, content.length, ...text(kind + content), 1, 1, 1, 1]
  const head = [0x89, ...text('PNG'), 13, 10, 26, 10]
  const png = [...head, ...chunk('IHDR', 'a'), ...chunk('tEXt', 'Seoul'), ...chunk('IDAT', 'b'), ...chunk('IEND', '')]
  expect(await cleaned([...png, 1])).toEqual([
    ...[...head, ...chunk('IHDR', 'a'), ...chunk('IDAT', 'b')],
    ...chunk('IEND', ''),
  ])
  // The last letter, 0x2026, is cut to the byte 0x26, so seven letters make seven bytes.
  expect(await cleaned(text('GIF89a…'))).toHaveLength(7)
})
