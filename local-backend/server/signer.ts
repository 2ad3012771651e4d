import { generateKeyPairSync, sign, verify } from 'node:crypto'

/** Signs values and verifies them. The keys exist only as long as the process, like the worlds themselves. */
export function signer<Value>() {
  const { privateKey, publicKey } = generateKeyPairSync('ed25519')
  return {
    sign(value: Value): string {
      const text = Buffer.from(JSON.stringify(value))
      return `${text.toString('base64url')}.${sign(null, text, privateKey).toString('base64url')}`
    },
    /** Returns the signed value, or undefined if the signature is invalid. */
    verify(signed: unknown): Value | undefined {
      if (typeof signed !== 'string') return undefined
      const [text, signature] = signed.split('.').map((part) => Buffer.from(part, 'base64url'))
      if (!text || !signature || !verify(null, text, publicKey, signature)) return undefined
      return JSON.parse(text.toString()) as Value
    },
  }
}
