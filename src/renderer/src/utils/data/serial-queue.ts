/** Runs each task after the one before it has settled. On an idle queue a task starts at once. */
export function serialQueue(): <T>(task: () => Promise<T>) => Promise<T> {
  let last: Promise<void> | null = null
  return (task) => {
    const result = last ? last.then(task) : task()
    const release = () => {
      if (last === settled) last = null
    }
    const settled: Promise<void> = result.then(release, release)
    last = settled
    return result
  }
}
