/**
 * For a listener that draws conclusions from the order of states. When an earlier listener changes the show,
 * the state that it answered arrives here after the newer one. The same `rev` passes: the theme may be new.
 */
export function skipOlderStates<State extends { rev: number }>(
  listener: (state: State) => void,
): (state: State) => void {
  let newest = 0
  return (state) => {
    if (state.rev < newest) return
    newest = state.rev
    listener(state)
  }
}
