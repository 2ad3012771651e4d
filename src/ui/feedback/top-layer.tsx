import { Fragment, type ReactNode } from 'react'
import { create } from 'zustand'

import { AppSaveLoadingOverlay } from '../loading/AppSaveLoadingOverlay'

interface Layer {
  readonly id: number
  readonly content: ReactNode
}

const layersProvider = create<{ readonly layers: readonly Layer[] }>(() => ({ layers: [] }))
let lastId = 0

/** Shows content above everything else, dialogs included. Returns a function that removes it. */
export function addTopLayer(content: ReactNode): () => void {
  const id = ++lastId
  layersProvider.setState(({ layers }) => ({ layers: [...layers, { id, content }] }))
  return () => layersProvider.setState(({ layers }) => ({ layers: layers.filter((layer) => layer.id !== id) }))
}

/** Renders snackbars, notifications and the overlay of `saveLoading`. The app mounts one, after all dialogs. */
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
