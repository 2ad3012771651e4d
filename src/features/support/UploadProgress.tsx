import { useTexts } from '#/l10n'

/** `sent` is the uploaded share, from 0 to 1. */
export const UploadProgress = ({ sent }: { readonly sent: number }) => (
  <p className="text-12 tabular-nums">{`${useTexts().uploadingAttachments} ${Math.floor(sent * 100)}%`}</p>
)
