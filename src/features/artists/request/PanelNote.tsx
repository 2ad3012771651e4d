import type { LucideIcon } from 'lucide-react'

/** Shown in a panel without rows. */
export const PanelNote = ({ icon: Icon, message }: { icon: LucideIcon; message: string }) => (
  <p
    role="status"
    className="grid grow place-content-center justify-items-center gap-12 text-center whitespace-pre-line text-grey-700"
  >
    <Icon aria-hidden className="size-24 text-grey-600" />
    {message}
  </p>
)
