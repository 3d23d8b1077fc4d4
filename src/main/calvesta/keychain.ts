import type { SafeStorage } from 'electron'
import type { SecretBox } from './token-store.ts'

type SystemEncryption = Pick<
  SafeStorage,
  'isAsyncEncryptionAvailable' | 'encryptStringAsync' | 'decryptStringAsync' | 'getSelectedStorageBackend'
>

/** On a Linux without a keychain the runtime may encrypt with a key that every copy of it has. */
const NO_KEYCHAIN = ['basic_text', 'unknown']

export const keychain = (storage: SystemEncryption, platform: NodeJS.Platform): SecretBox => ({
  isAvailable: async () =>
    (await storage.isAsyncEncryptionAvailable()) &&
    !(platform === 'linux' && NO_KEYCHAIN.includes(storage.getSelectedStorageBackend())),
  encrypt: (text) => storage.encryptStringAsync(text),
  decrypt: (bytes) => storage.decryptStringAsync(bytes),
})
