import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'

import { QuorviListItem } from '#/ui/controls/ListItem'
import { QuorviSwitch } from '#/ui/controls/Switch'

/** Until the backend keeps these wishes, a switch holds for as long as the page is open. */
export function NotificationSwitch({ title, detail }: { title: string; detail?: string }) {
  const [isOn, setOn] = useState(false)
  const { mutate, isPending } = useMutation({
    mutationFn: (next: boolean) => new Promise<boolean>((resolve) => setTimeout(() => resolve(next), 1_000)),
    onSuccess: setOn,
  })
  return (
    <QuorviListItem
      title={title}
      detail={detail && <span className="text-12 text-grey-700">{detail}</span>}
      trailing={<QuorviSwitch label={title} isOn={isOn} isWorking={isPending} onChanged={(next) => mutate(next)} />}
    />
  )
}
