import { CapacitorHttp } from '@capacitor/core'

import type { Answer, JsonPost } from '.'

export async function get(url: string): Promise<Answer> {
  const { status, data } = await CapacitorHttp.get({ url })
  return { status, body: data as unknown }
}

export async function post({ url, headers, body }: JsonPost): Promise<Answer> {
  const { status, data } = await CapacitorHttp.post({ url, headers, data: body })
  return { status, body: data as unknown }
}
