import { useState } from 'react'

type Files = readonly File[]

/** By the form to which they belong. They cannot be written down and are there until the application ends. */
const unsent = new Map<string, Files>()

/** What goes with a post; whoever leaves the form and comes back finds it there like their words. */
export function useUnsentFiles(form: string): [files: Files, attach: (files: Files) => void] {
  const [files, setFiles] = useState(() => unsent.get(form) ?? [])
  const attach = (next: Files) => {
    unsent.set(form, next)
    setFiles(next)
  }
  return [files, attach]
}
