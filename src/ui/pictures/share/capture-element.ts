/** A part of the page as a PNG, twice as sharp, on white. What carries `data-capture="exclude"` is left out. */
export async function captureElement(element: HTMLElement): Promise<Blob> {
  const { snapdom } = await import('@zumer/snapdom')
  const picture = await snapdom.toBlob(element, {
    type: 'png',
    scale: 2,
    dpr: 1,
    embedFonts: true,
    backgroundColor: '#ffffff',
  })
  if (picture.size === 0) throw new Error('The capture is empty')
  return picture
}
