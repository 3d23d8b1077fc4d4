import { createHash } from 'node:crypto'
import { open } from 'node:fs/promises'
import { MIB } from '#core/limits.ts'

/** Large enough that the trips to the thread pool hardly count, small enough to hash within a millisecond or two. */
const CHUNK_BYTES = MIB

export async function hashFile(path: string): Promise<string> {
  const hash = createHash('sha256')
  const file = await open(path)
  try {
    // Two buffers take turns: one is filled while the other is hashed, and a long video leaves no garbage.
    let spare = Buffer.allocUnsafe(CHUNK_BYTES)
    let chunk = await file.read(Buffer.allocUnsafe(CHUNK_BYTES))
    while (chunk.bytesRead > 0) {
      const next = file.read(spare)
      hash.update(chunk.buffer.subarray(0, chunk.bytesRead))
      spare = chunk.buffer
      chunk = await next
    }
    return hash.digest('hex')
  } finally {
    await file.close()
  }
}
