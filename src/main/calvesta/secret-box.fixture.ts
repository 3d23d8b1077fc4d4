import { setTimeout as sleep } from 'node:timers/promises'
import type { SecretBox } from './token-store.ts'

const scrambled = (bytes: Buffer) => Buffer.from(bytes.map((byte) => byte ^ 0x5a))

export const secretBox = (more: Partial<SecretBox> = {}, shouldReEncrypt = false): SecretBox => ({
  isAvailable: async () => true,
  // Slower than a request on loopback, as a real keychain is.
  encrypt: (text) => sleep(30, scrambled(Buffer.from(text))),
  decrypt: async (bytes) => ({ result: scrambled(bytes).toString(), shouldReEncrypt }),
  ...more,
})
