/*
 * Lets a developer compose a push in the browser and see how one looks when it arrives. The panel
 * turns its form into a PushMessage and hands it to onSend; it does not show the banner itself.
 * The banner is a separate entry point that displays a message and calls onTap when it is tapped.
 */
import type { FormEvent } from 'react'

import type { PushMessage } from '#/platform/push'
import { showOverlayNotification } from '#/ui/feedback/showOverlayNotification'
import { addTopLayer } from '#/ui/feedback/top-layer'

/** Simulates the push server: a form sends pushes to this browser. */
export const showPushPanel = (onSend: (message: PushMessage) => void): void => {
  addTopLayer(<PushPanel onSend={onSend} />)
}

/** Simulates the notification of a phone. */
export const showPushBanner = ({ title, body }: PushMessage, onTap: () => void): void =>
  showOverlayNotification(
    <button
      type="button"
      onClick={onTap}
      className="m-16 block w-[calc(100%---spacing(32))] rounded-16 bg-white p-16 text-left shadow-card"
    >
      <b className="block">{title}</b>
      {body}
    </button>,
  )

/**
 * Each key becomes the name of an input and each value its initial text. A key added here gets its
 * own input and ends up in the data of the message without further changes.
 */
const FIELDS = { title: '투표가 곧 끝나요', body: '두 시간 남았어요.', action_url: 'vote/detail/1' }

/** For developers only, so it is not translated. */
function PushPanel({ onSend }: { onSend: (message: PushMessage) => void }) {
  const send = (event: FormEvent<HTMLFormElement>) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    // The inputs are uncontrolled, so their values are read from the form at this moment. Whatever
    // is not title or body goes into data: the unchanged form sends data { action_url:
    // 'vote/detail/1' }.
    const { title, body, ...data } = Object.fromEntries(new FormData(event.currentTarget)) as typeof FIELDS
    onSend({ title, body, data })
  }
  return (
    <details className="pointer-events-auto absolute bottom-84 left-8 rounded-12 bg-grey-900 p-8 text-12 text-white">
      <summary>Push</summary>
      <form onSubmit={send} className="mt-8 grid gap-8">
        {Object.entries(FIELDS).map(([name, value]) => (
          <input
            key={name}
            name={name}
            aria-label={name}
            defaultValue={value}
            className="h-32 rounded-8 px-8 text-black"
          />
        ))}
        <button type="submit" className="press min-h-44 rounded-8 bg-primary">
          Send
        </button>
      </form>
    </details>
  )
}
