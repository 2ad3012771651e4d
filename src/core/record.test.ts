/*
 * Exercises the record schemas through two nested models, an album that holds a list of songs.
 * Rows go through `fromJson`, `toJson` and back, and the results are compared with the models' own
 * `equals`. Broken rows show which record and key an error names. The last tests cover row
 * extraction and time parsing, on which the records' time fields rest.
 */
import { describe, expect, it } from 'vitest'

import { parseDateTime } from '#/core/date-time'
import {
  bool,
  dateTime,
  enumeration,
  extractJsonRows,
  int,
  json,
  list,
  nullable,
  record,
  RecordReadException,
  required,
  text,
  withDefault,
  type RecordOf,
} from '#/core/record'

const SongModel = record('SongModel', {
  id: int,
  title: json,
  playedAt: nullable(dateTime),
  mood: withDefault(enumeration(['calm', 'loud']), 'calm'),
})
/**
 * Without its explicit key `isLiked` would be read from `is_liked`. A null key keeps `isOpen` out
 * of the JSON, so parsing always gives its default, false.
 */
const AlbumModel = record('AlbumModel', {
  albumId: text,
  songs: list(SongModel),
  isLiked: nullable(bool, { key: 'isLiked' }),
  madeAt: required(dateTime, { key: 'recorded_on' }),
  isOpen: withDefault(bool, false, { key: null }),
})
type AlbumModel = RecordOf<typeof AlbumModel>

const song = { id: 7, title: { ko: '노래', en: 'Song' }, played_at: '2024-05-01T09:30:00.123456+09:00', mood: 'loud' }
const album = { album_id: 'a', songs: [song], isLiked: true, recorded_on: '2024-05-01' }

describe('a record', () => {
  it('parses a row, serialises every key and parses the result to an equal record', () => {
    // The fraction is cut towards zero, so -2.9 becomes -2, not -3. Unknown keys are dropped.
    const read: AlbumModel = AlbumModel.fromJson({ ...album, songs: [song, { id: -2.9, title: {} }], unknown: 1 })
    expect(read.songs[1]).toEqual({ id: -2, title: {}, playedAt: null, mood: 'calm' })
    const written = AlbumModel.toJson(read)
    expect(written).toEqual({
      album_id: 'a',
      songs: [
        { ...song, played_at: '2024-05-01T00:30:00.123456Z' },
        { id: -2, title: {}, played_at: null, mood: 'calm' },
      ],
      isLiked: true,
      recorded_on: '2024-05-01T00:00:00.000',
    })
    expect(AlbumModel.equals(AlbumModel.fromJson(written), read)).toBe(true)
  })

  // A song's own error passes through the album unwrapped. The list item 3 fails before any song
  // field is read, so the album's `songs` is blamed instead.
  it.each<[string, unknown, string, string, string]>([
    ['a missing key', { ...album, album_id: undefined }, '_AlbumModel', 'album_id', 'Expected a text, got null'],
    ['a text for a number', { ...album, songs: [song, { ...song, id: '5' }] }, '_SongModel', 'id', 'got text'],
    ['a list item that is no object', { ...album, songs: [song, 3] }, '_AlbumModel', 'songs', 'got number'],
    ['a number for a bool', { ...album, isLiked: 1 }, '_AlbumModel', 'isLiked', 'got number'],
    ['an invalid time', { ...album, recorded_on: 'May' }, '_AlbumModel', 'recorded_on', 'Invalid date format'],
    [
      'an unknown value',
      { ...album, songs: [{ ...song, mood: 'Loud' }] },
      '_SongModel',
      'mood',
      '`Loud` is not one of the supported values: calm, loud',
    ],
  ])('names the innermost record and key for %s', (_, row, record, key, reason) => {
    const read = () => AlbumModel.fromJson(row)
    expect(read).toThrow(RecordReadException)
    expect(read).toThrow(expect.objectContaining({ record, key, reason: expect.stringContaining(reason) }))
  })

  it('compares by content: the order of keys does not matter, the order of list items does', () => {
    const read = (...songs: unknown[]) => AlbumModel.fromJson({ ...album, songs })
    const turned = { ...song, title: { en: 'Song', ko: '노래' } }
    const other = { ...song, id: 8 }
    expect(AlbumModel.equals(read(song, other), read(turned, other))).toBe(true)
    expect(AlbumModel.equals(read(song, other), read(other, song))).toBe(false)
    // `isOpen` counts in the comparison although it is never in the JSON.
    expect(AlbumModel.equals(read(song), { ...read(song), isOpen: true })).toBe(false)
    // Without a zone `isUtc` is false, so the two differ even on a machine whose local time is
    // UTC.
    const local = { ...song, played_at: '2024-05-01T00:30:00.123456' }
    expect(SongModel.equals(SongModel.fromJson(song), SongModel.fromJson(local))).toBe(false)
  })
})

it('extracts the rows of a response, from a list or from "data"', () => {
  expect(extractJsonRows([{ id: 1 }])).toEqual([{ id: 1 }])
  expect(extractJsonRows({ data: [] })).toEqual([])
  for (const response of [null, 'text', {}, { data: {} }]) expect(extractJsonRows(response)).toBeUndefined()
  expect(() => extractJsonRows([{}, null])).toThrow(TypeError)
})

it('parses times with and without a zone to the microsecond', () => {
  const midnight = Date.UTC(2024, 4, 1) * 1000
  // The fraction is cut to six digits, so .0000019 is 1 microsecond. For -0530 the offset is
  // added: 18:30 plus 5:30 is midnight of the next day.
  for (const [written, micros] of [
    ['2024-05-01T00:00:00Z', midnight],
    ['2024-05-01 09:00:00.0000019+09', midnight + 1],
    ['2024-04-30T18:30-0530', midnight],
  ] as const) {
    expect(parseDateTime(written)).toEqual({ micros, isUtc: true })
  }
  // Years below 100 must stay as written and not move to the 1900s.
  expect(parseDateTime('0099-02-28').micros).toBe(new Date('0099-02-28T00:00:00').getTime() * 1000)
})
