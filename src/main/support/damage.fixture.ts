/** Copies of a file that are cut short or have bytes overwritten; the same ones for the same seed. */
export function* damagedCopies(original: Uint8Array, count: number, seed = 1): Generator<Buffer> {
  let state = seed
  const below = (limit: number) => {
    state = (state * 48271) % 0x7fffffff
    return state % limit
  }
  for (let made = 0; made < count; made++) {
    const copy = Buffer.from(original.subarray(0, below(3) === 0 ? below(original.length) : undefined))
    // Half of the time near the start, where the headers are.
    const reach = Math.min(copy.length, below(2) === 0 ? 400 : Infinity)
    for (let hits = reach && below(8); hits > 0; hits--)
      copy[below(reach)] = [0, 0xff][below(4)] ?? below(256)
    yield copy
  }
}
