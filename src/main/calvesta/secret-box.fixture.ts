import type { SecretBox } from './token-store.ts'

const scrambled = (bytes: Buffer) => Buffer.from(bytes.map((byte) => byte ^ 0x5a))

export const secretBox = (more: Partial<SecretBox> = {}, shouldReEncrypt = false): SecretBox => ({
  isAvailable: async () => true,
  encrypt: async (text) => scrambled(Buffer.from(text)),
  decrypt: async (bytes) => ({ result: scrambled(bytes).toString(), shouldReEncrypt }),
  ...more,
})
