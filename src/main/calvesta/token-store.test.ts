/*
 * Exercises the token store against real files in temporary directories, with a fixture in place
 * of the system's encryption. Most cases save through one store, wait for `flush`, and open a
 * second store on the same directory to see what really reached the disk. `load` answers from
 * memory, so only the second store or a directory listing proves anything about the file.
 */
import { readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { temporaryDirectory } from '../support/temporary-directory.fixture.ts'
import { keychain } from './keychain.ts'
import { secretBox } from './secret-box.fixture.ts'
import { type TokenSet, TokenStore } from './token-store.ts'

const TOKENS: TokenSet = {
  apiUrl: 'u',
  accessToken: 'access',
  refreshToken: 'refresh',
  expiresAt: 1,
  scope: [],
}

/**
 * Each call makes a box of its own by default, so the tests rely on one fixture box decrypting
 * what another has encrypted.
 */
async function opened(dir: string, box = secretBox()): Promise<TokenStore> {
  const store = new TokenStore(join(dir, 'tokens.bin'), box)
  await store.init()
  return store
}

async function savedIn(): Promise<string> {
  const dir = temporaryDirectory()
  const store = await opened(dir)
  store.save(TOKENS)
  // `save` only queues the write; without this wait the directory could be handed on before the
  // file exists.
  await store.flush()
  return dir
}

test('tokens come back from a private, encrypted file, and the last call wins', async () => {
  const dir = await savedIn()
  const file = join(dir, 'tokens.bin')
  expect(readFileSync(file, 'latin1')).not.toContain('refresh')
  // Windows has no owner and group bits: Node reports 0o666 there for any writable file.
  expect(statSync(file).mode & 0o777).toBe(process.platform === 'win32' ? 0o666 : 0o600)

  const store = await opened(dir)
  expect(store.load()).toEqual(TOKENS)
  store.save(TOKENS)
  store.clear()
  await store.flush()
  expect([store.load(), readdirSync(dir)]).toEqual([null, []])
})

test('a sign-out during the first read is not undone by it', async () => {
  const box = secretBox()
  // The type is written out because the initializer refers to `store` itself. The callback runs
  // during `init`, when the variable has long been set.
  const store: TokenStore = new TokenStore(
    join(await savedIn(), 'tokens.bin'),
    secretBox({ decrypt: (bytes) => box.decrypt(bytes).finally(() => store.clear()) }),
  )
  await store.init()
  await store.flush()
  // `clear` has set the tokens to null before `#read` goes on. Null is not undefined, so the
  // decrypted tokens are dropped.
  expect(store.load()).toBeNull()
})

test('a changed system key writes the file again; a failed write stops no later one', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  onTestFinished(() => logged.mockRestore())
  const dir = await savedIn()
  // The first call comes from `init`, which saves again under the changed key, and it fails. The
  // second comes from the `save` below and must still run: two calls, one logged error.
  const encrypt = vi
    .fn((text: string) => secretBox().encrypt(text))
    .mockRejectedValueOnce(new Error('locked'))
  const store = await opened(dir, secretBox({ encrypt }, true))
  store.save({ ...TOKENS, expiresAt: 2 })
  await store.flush()
  expect([encrypt.mock.calls.length, logged.mock.calls.length]).toEqual([2, 1])
  expect((await opened(dir)).load()?.expiresAt).toBe(2)
})

test('a damaged file means signed out, and a sign-out also removes what a crash has left', async () => {
  const dir = temporaryDirectory()
  for (const name of ['tokens.bin', 'tokens.bin.tmp']) writeFileSync(join(dir, name), 'damaged')
  const store = await opened(dir)
  // Reading leaves both damaged files in place; they go only with `clear`. The store still counts
  // as persistent, since that depends on the encryption alone.
  expect([store.load(), store.persistent, readdirSync(dir).length]).toEqual([null, true, 2])
  store.clear()
  await store.flush()
  expect(readdirSync(dir)).toEqual([])
})

test.each([
  ['linux', true, 'basic_text', false],
  ['linux', true, 'unknown', false],
  ['linux', true, 'kwallet6', true],
  ['win32', true, 'unknown', true],
  ['darwin', false, 'unknown', false],
] as const)(
  'on %s, available: %s, with %s, a file is written: %s',
  async (platform, available, backend, written) => {
    const system = {
      isAsyncEncryptionAvailable: async () => available,
      getSelectedStorageBackend: () => backend,
      encryptStringAsync: (text: string) => secretBox().encrypt(text),
      decryptStringAsync: (bytes: Buffer) => secretBox().decrypt(bytes),
    }
    const dir = temporaryDirectory()
    const store = await opened(dir, keychain(system, platform))
    store.save(TOKENS)
    await store.flush()
    // Where no file may be written, the tokens still load from memory for as long as the store
    // lives.
    expect([store.load(), store.persistent, readdirSync(dir).length > 0]).toEqual([TOKENS, written, written])
  },
)
