/*
 * Provides two notification switches that show the same push state from one cached query. The push
 * switch can change that state: a tap runs a mutation, and a refusal or an error ends in a dialog.
 * The event switch just mirrors it.
 */
import { useMutation, useQuery } from '@tanstack/react-query'

import { pushEnabledProvider, setPushEnabled } from '#/features/notifications'
import { texts, useTexts } from '#/l10n'
import { useOnReturn } from '#/navigation'
import { hasPush } from '#/platform/push'
import { QuorviListItem } from '#/ui/controls/ListItem'
import { QuorviSwitch } from '#/ui/controls/Switch'
import { showSimpleDialog } from '#/ui/dialogs'
import { errorMessageOf } from '#/ui/feedback/error-message'

/** Shows whether push notifications arrive, which the phone's own settings can change too. */
export function PushSwitch() {
  const t = useTexts()
  // Shown as off until the state is known.
  const { data: isOn = false, refetch } = useQuery(pushEnabledProvider)
  useOnReturn(() => void refetch())
  const { mutate, isPending } = useMutation({
    mutationFn: setPushEnabled,
    // A false result is a refusal and not an error, so it is handled here with its own message.
    onSuccess: (isDone) => isDone || void showSimpleDialog({ content: texts().pushesRefused }),
    onError: (error) => void showSimpleDialog({ type: 'error', content: errorMessageOf(error) }),
  })
  // The position comes from the query and not from the tap, so the switch does not claim a change
  // that was refused.
  return (
    <QuorviListItem
      title={t.pushNotifications}
      trailing={
        <QuorviSwitch
          label={t.pushNotifications}
          isOn={isOn}
          isWorking={isPending}
          disabled={!hasPush()}
          onChanged={(next) => mutate(next)}
        />
      }
    />
  )
}

/** Always disabled: the backend does not separate event notifications from others yet. */
export function EventSwitch() {
  const t = useTexts()
  // Reads the same cache entry as the push switch, so both move together.
  const { data: isOn = false } = useQuery(pushEnabledProvider)
  return (
    <QuorviListItem
      title={t.eventNotifications}
      detail={<span className="text-12 text-grey-700">{t.eventNotificationsExplanation}</span>}
      trailing={<QuorviSwitch label={t.eventNotifications} isOn={isOn} disabled onChanged={() => {}} />}
    />
  )
}
