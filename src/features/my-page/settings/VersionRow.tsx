/*
 * Shows the installed version with its build and patch, and whether a newer one is available.
 * Three queries feed the version row, but the update check alone decides whether it appears: an
 * indicator while it is pending, nothing if it gave no data. Build and patch are filled in as they
 * arrive. The patch row reads the same cached patch query.
 */
import { useQuery } from '@tanstack/react-query'

import { useTexts } from '#/l10n'
import { packageInfo } from '#/platform/runtime'
import { checkUpdateProvider } from '#/settings'
import { patchInfoProvider } from '#/settings/patches'
import { QuorviListItem } from '#/ui/controls/ListItem'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { openStorePage } from '#/ui/store-page'

/** Opens the app store if there is a newer version. */
export function VersionRow() {
  const t = useTexts()
  const { data: info, isPending } = useQuery(checkUpdateProvider)
  const { data: build = '' } = useQuery({
    queryKey: ['packageInfo'],
    queryFn: packageInfo,
    select: (installed) => installed.build,
  })
  const { data: patch } = useQuery(patchInfoProvider)
  if (isPending)
    return (
      <div className="grid h-61 place-items-center">
        <MediumPulseLoadingIndicator />
      </div>
    )
  if (!info) return null
  const { status, currentVersion, latestVersion, url } = info
  const hasUpdate = status === 'updateRecommended' || status === 'updateRequired'
  // The loose comparison matches null as well as the undefined of a query without data, but lets a
  // patch number 0 through.
  const patched = patch?.currentPatch == null ? '' : t.patchSuffix(patch.currentPatch)
  // Any status other than upToDate names the latest version, so 2.1.0 appears as "(2.1.0)" after
  // the update text. Build and patch follow in either case.
  const state = `${status === 'upToDate' ? t.latestVersion : `${t.update} (${latestVersion})`} ${t.build(build)}${patched}`
  // Without an update the row gets no onTap, and an empty fragment leaves its trailing place
  // blank.
  return (
    <QuorviListItem
      title={`${t.currentVersion} ${currentVersion}`}
      detail={
        <span className={`block text-right text-12 ${hasUpdate ? 'text-accessible-primary' : 'text-grey-700'}`}>
          {state}
        </span>
      }
      {...(hasUpdate ? { onTap: () => void openStorePage(url) } : { trailing: <></> })}
    />
  )
}

/** The installed live update, if any. */
export function PatchRow() {
  const t = useTexts()
  const { data: patch } = useQuery(patchInfoProvider)
  return (
    <QuorviListItem
      title={t.patchStatus}
      detail={
        <span className="block text-right text-12 text-grey-700">
          {patch?.currentPatch == null ? t.noPatch : t.currentPatch(patch.currentPatch)}
        </span>
      }
      trailing={<></>}
    />
  )
}
