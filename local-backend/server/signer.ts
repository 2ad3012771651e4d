import { generateKeyPairSync, sign, verify } from 'node:crypto'

/**
 * The signature of one party: it writes texts that are known again and that nobody else can write. Its keys live as
 * long as this process, and every world ends with it.
 */
export function signer<Value>() {
  const { privateKey, publicKey } = generateKeyPairSync('ed25519')
  return {
    sign(value: Value): string {
      const text = Buffer.from(JSON.stringify(value))
      return `${text.toString('base64url')}.${sign(null, text, privateKey).toString('base64url')}`
    },
    /** What was signed, or nothing when it was not by this party. */
    verify(signed: unknown): Value | undefined {
      if (typeof signed !== 'string') return undefined
      const [text, signature] = signed.split('.').map((part) => Buffer.from(part, 'base64url'))
      if (!text || !signature || !verify(null, text, publicKey, signature)) return undefined
      return JSON.parse(text.toString()) as Value
    },
  }
}
