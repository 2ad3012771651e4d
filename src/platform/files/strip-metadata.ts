// Photos contain the location where they were taken. It is cut out of the file: encoding the image again would take a
// low-end phone a second and change every pixel.

const startsWith = (bytes: Uint8Array, text: string) => String.fromCharCode(...bytes.subarray(0, text.length)) === text

/** Reads the EXIF orientation, from 1 (upright) to 8. */
function readOrientation(exif: Uint8Array): number {
  try {
    const view = new DataView(exif.buffer, exif.byteOffset + 10, exif.byteLength - 10)
    const isLittle = view.getUint16(0) === 0x4949
    const list = view.getUint32(4, isLittle)
    for (let entry = 0; entry < view.getUint16(list, isLittle); entry++) {
      const at = list + 2 + 12 * entry
      if (view.getUint16(at, isLittle) === 0x112) return view.getUint16(at + 8, isLittle)
    }
  } catch {
    // Corrupt EXIF data may point beyond its end.
  }
  return 1
}

/** Creates an EXIF segment that only contains the orientation. */
function orientationSegment(orientation: number): Uint8Array<ArrayBuffer> {
  const start = [0xff, 0xe1, 0, 34]
  const exif = [69, 120, 105, 102, 0, 0]
  const listOfOne = [77, 77, 0, 42, 0, 0, 0, 8, 0, 1]
  const entry = [1, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0]
  const end = [0, 0, 0, 0]
  return Uint8Array.from([...start, ...exif, ...listOfOne, ...entry, ...end])
}

/** Returns where the image data, which follows the header of its segment, ends and the next segment begins. */
function endOfScan(bytes: Uint8Array, start: number): number {
  let at = start
  const isPicture = (next = 0) => next === 0 || (next >= 0xd0 && next <= 0xd7) || next === 0xff
  while (at < bytes.length && (bytes[at] !== 0xff || isPicture(bytes[at + 1]))) at++
  return at
}

function cleanJpeg(bytes: Uint8Array<ArrayBuffer>): BlobPart[] {
  const kept: BlobPart[] = [bytes.subarray(0, 2)]
  let at = 2
  // Some phones append a video after the end marker. It is not copied.
  while (at < bytes.length && !(bytes[at] === 0xff && bytes[at + 1] === 0xd9)) {
    const kind = bytes[at + 1]!
    // Fill bytes may precede a marker, and some files have stray bytes there. Decoders skip both.
    if (bytes[at] !== 0xff || kind === 0xff || kind === 0) {
      at++
      continue
    }
    const end = at + 2 + (bytes[at + 2]! << 8) + bytes[at + 3]!
    const part = bytes.subarray(at, end)
    const content = part.subarray(4)
    if (kind === 0xe1 && startsWith(content, 'Exif')) {
      const orientation = readOrientation(part)
      if (orientation > 1 && orientation <= 8) kept.push(orientationSegment(orientation))
    }
    at = kind === 0xda ? endOfScan(bytes, end) : end
    const isPicture = kind <= 0xe0 || kind === 0xee || (kind === 0xe2 && startsWith(content, 'ICC_'))
    if (isPicture) kept.push(bytes.subarray(end - part.length, at))
  }
  return [...kept, Uint8Array.of(0xff, 0xd9)]
}

const METADATA_CHUNKS = ['eXIf', 'tEXt', 'zTXt', 'iTXt', 'tIME']

function cleanPng(bytes: Uint8Array<ArrayBuffer>): BlobPart[] {
  const view = new DataView(bytes.buffer)
  const kept: BlobPart[] = [bytes.subarray(0, 8)]
  for (let at = 8; at + 12 <= bytes.length;) {
    const end = at + 12 + view.getUint32(at)
    const kind = String.fromCharCode(...bytes.subarray(at + 4, at + 8))
    if (!METADATA_CHUNKS.includes(kind)) kept.push(bytes.subarray(at, end))
    if (kind === 'IEND') break
    at = end
  }
  return kept
}

/** Encodes an image of any other format as JPEG, without metadata. */
async function encodeAsJpeg(file: File): Promise<File> {
  const image = await createImageBitmap(file)
  const canvas = new OffscreenCanvas(image.width, image.height)
  const context = canvas.getContext('2d')!
  // JPEG has no transparency: without a background, transparent parts would become black.
  context.fillStyle = 'white'
  context.fillRect(0, 0, image.width, image.height)
  context.drawImage(image, 0, 0)
  const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
  return new File([jpeg], `${file.name.replace(/\.[^.]*$/, '')}.jpg`, { type: jpeg.type })
}

/** Returns the image without the data about where, when and by which device it was taken. */
export async function stripMetadata(file: File): Promise<File> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  const { name, type } = file
  if (startsWith(bytes, '\xff\xd8\xff')) return new File(cleanJpeg(bytes), name, { type })
  if (startsWith(bytes, '\x89PNG')) return new File(cleanPng(bytes), name, { type })
  return startsWith(bytes, 'GIF8') ? file : encodeAsJpeg(file)
}
