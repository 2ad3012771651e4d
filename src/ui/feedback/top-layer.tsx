import { Fragment, type ReactNode } from 'react'
import { create } from 'zustand'

import { AppSaveLoadingOverlay } from '../loading/AppSaveLoadingOverlay'

interface Layer {
  readonly id: number
  readonly content: ReactNode
}

const layersProvider = create<{ readonly layers: readonly Layer[] }>(() => ({ layers: [] }))
let lastId = 0

/** Lays something over everything, dialogs included, and gives the way to take away just that. */
export function addTopLayer(content: ReactNode): () => void {
  const id = ++lastId
  layersProvider.setState(({ layers }) => ({ layers: [...layers, { id, content }] }))
  return () => layersProvider.setState(({ layers }) => ({ layers: layers.filter((layer) => layer.id !== id) }))
}

/** Where notices and the saving cover are seen; the application has one, after all dialogs. */
export function TopLayerHost() {
  const layers = layersProvider((state) => state.layers)
  return (
    <div aria-live="polite" className="pointer-events-none fixed inset-0 z-10">
      <AppSaveLoadingOverlay />
      {layers.map(({ id, content }) => (
        <Fragment key={id}>{content}</Fragment>
      ))}
    </div>
  )
}
