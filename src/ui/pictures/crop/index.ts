import { fullScreenPage, show } from '#/navigation'

export interface CropProps {
  /** The address of the picture on this phone. */
  readonly picture: string
  /** Width by height of what is cut out. */
  readonly aspect: number
}

const cropScreen = fullScreenPage<CropProps, Blob>('CropScreen', () =>
  import('./CropScreen').then((module) => module.CropScreen),
)

/** Lets the person cut their picture to a shape; `undefined` when they leave. */
export async function cropPicture(file: Blob, aspect: number): Promise<Blob | undefined> {
  const picture = URL.createObjectURL(file)
  try {
    return await show(cropScreen({ picture, aspect }))
  } finally {
    URL.revokeObjectURL(picture)
  }
}
