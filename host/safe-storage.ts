/*
 * Encrypts and decrypts strings with AES-256-GCM under a key hashed from one environment secret.
 * The output is laid out as IV, ciphertext, tag, and decryption cuts it up by the same constants:
 * five bytes of text become 12 + 5 + 16 = 33.
 */
import { createCipheriv, createDecipheriv, createHash, randomBytes } from 'node:crypto'
import type * as Electron from 'electron'
import { type PartOf, strict } from './contract.ts'

const CIPHER = 'aes-256-gcm'
const IV_BYTES = 12
const TAG_BYTES = 16

/** The host has no keychain and no key of its own: it encrypts only with a secret that a test hands over. */
const secret = process.env.HOST_SAFE_STORAGE_KEY

function key(): Buffer {
  if (!secret) throw new Error('Encryption is not available')
  return createHash('sha256').update(secret).digest()
}

export const safeStorage = strict('safeStorage', {
  isAsyncEncryptionAvailable: async () => Boolean(secret),
  getSelectedStorageBackend: () => (secret ? 'gnome_libsecret' : 'basic_text'),

  async encryptStringAsync(text) {
    // GCM must not meet the same IV twice under one key, so each call draws a new one.
    const iv = randomBytes(IV_BYTES)
    const cipher = createCipheriv(CIPHER, key(), iv)
    return Buffer.concat([iv, cipher.update(text), cipher.final(), cipher.getAuthTag()])
  },

  async decryptStringAsync(bytes) {
    const decipher = createDecipheriv(CIPHER, key(), bytes.subarray(0, IV_BYTES))
    decipher.setAuthTag(bytes.subarray(-TAG_BYTES))
    // final() checks the tag and throws if the bytes were altered or the secret differs.
    const text = Buffer.concat([decipher.update(bytes.subarray(IV_BYTES, -TAG_BYTES)), decipher.final()])
    return { result: text.toString(), shouldReEncrypt: false }
  },
} satisfies PartOf<Electron.SafeStorage>)
