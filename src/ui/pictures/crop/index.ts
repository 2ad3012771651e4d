import { fullScreenPage, show } from '#/navigation'

export interface CropProps {
  /** An object URL. */
  readonly picture: string
  /** Width divided by height. */
  readonly aspect: number
}

const cropScreen = fullScreenPage<CropProps, Blob>('CropScreen', () =>
  import('./CropScreen').then((module) => module.CropScreen),
)

/** Lets the user crop an image. Resolves to undefined if they cancel. */
export async function cropPicture(file: Blob, aspect: number): Promise<Blob | undefined> {
  const picture = URL.createObjectURL(file)
  try {
    return await show(cropScreen({ picture, aspect }))
  } finally {
    URL.revokeObjectURL(picture)
  }
}
