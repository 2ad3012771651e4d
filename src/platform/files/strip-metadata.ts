// A photograph tells where it was taken. That is cut out of the file: drawing the picture anew would take a cheap phone
// a second and change every pixel.

const startsWith = (bytes: Uint8Array, text: string) => String.fromCharCode(...bytes.subarray(0, text.length)) === text

/** How the camera was held, from 1 (upright) to 8, by the notes that it has put into the file. */
function readTurn(notes: Uint8Array): number {
  try {
    const view = new DataView(notes.buffer, notes.byteOffset + 10, notes.byteLength - 10)
    const isLittle = view.getUint16(0) === 0x4949
    const list = view.getUint32(4, isLittle)
    for (let entry = 0; entry < view.getUint16(list, isLittle); entry++) {
      const at = list + 2 + 12 * entry
      if (view.getUint16(at, isLittle) === 0x112) return view.getUint16(at + 8, isLittle)
    }
  } catch {
    // Broken notes end before what they name.
  }
  return 1
}

/** Notes that say nothing but how the camera was held. */
function notesOfTurn(turn: number): Uint8Array<ArrayBuffer> {
  const start = [0xff, 0xe1, 0, 34]
  const exif = [69, 120, 105, 102, 0, 0]
  const listOfOne = [77, 77, 0, 42, 0, 0, 0, 8, 0, 1]
  const orientation = [1, 0x12, 0, 3, 0, 0, 0, 1, 0, turn, 0, 0]
  const end = [0, 0, 0, 0]
  return Uint8Array.from([...start, ...exif, ...listOfOne, ...orientation, ...end])
}

/** Where the picture itself, which follows a head of its own, gives way to the next part. */
function endOfScan(bytes: Uint8Array, start: number): number {
  let at = start
  const isPicture = (next = 0) => next === 0 || (next >= 0xd0 && next <= 0xd7)
  while (at < bytes.length && (bytes[at] !== 0xff || isPicture(bytes[at + 1]))) at++
  return at
}

function cleanJpeg(bytes: Uint8Array<ArrayBuffer>): BlobPart[] {
  const kept: BlobPart[] = [bytes.subarray(0, 2)]
  let at = 2
  // Phones append films after the end, so nothing behind it is taken over.
  while (bytes[at] === 0xff && bytes[at + 1] !== 0xd9) {
    const kind = bytes[at + 1]!
    const end = at + 2 + (bytes[at + 2]! << 8) + bytes[at + 3]!
    const part = bytes.subarray(at, end)
    const content = part.subarray(4)
    if (kind === 0xe1 && startsWith(content, 'Exif')) {
      const turn = readTurn(part)
      if (turn > 1 && turn <= 8) kept.push(notesOfTurn(turn))
    }
    at = kind === 0xda ? endOfScan(bytes, end) : end
    const isPicture = kind <= 0xe0 || kind === 0xee || (kind === 0xe2 && startsWith(content, 'ICC_'))
    if (isPicture) kept.push(bytes.subarray(end - part.length, at))
  }
  return [...kept, Uint8Array.of(0xff, 0xd9)]
}

const telling = ['eXIf', 'tEXt', 'zTXt', 'iTXt', 'tIME']

function cleanPng(bytes: Uint8Array<ArrayBuffer>): BlobPart[] {
  const view = new DataView(bytes.buffer)
  const kept: BlobPart[] = [bytes.subarray(0, 8)]
  for (let at = 8; at + 12 <= bytes.length;) {
    const end = at + 12 + view.getUint32(at)
    const kind = String.fromCharCode(...bytes.subarray(at + 4, at + 8))
    if (!telling.includes(kind)) kept.push(bytes.subarray(at, end))
    if (kind === 'IEND') break
    at = end
  }
  return kept
}

/** A picture of any other kind, drawn anew as a JPEG. */
async function redrawn(file: File): Promise<File> {
  const picture = await createImageBitmap(file)
  const canvas = new OffscreenCanvas(picture.width, picture.height)
  canvas.getContext('2d')!.drawImage(picture, 0, 0)
  const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
  return new File([jpeg], `${file.name.replace(/\.[^.]*$/, '')}.jpg`, { type: jpeg.type })
}

/** The same picture, which no longer tells where and by what it was taken. */
export async function stripMetadata(file: File): Promise<File> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  const { name, type } = file
  if (startsWith(bytes, '\xff\xd8\xff')) return new File(cleanJpeg(bytes), name, { type })
  if (startsWith(bytes, '\x89PNG')) return new File(cleanPng(bytes), name, { type })
  return startsWith(bytes, 'GIF8') ? file : redrawn(file)
}
