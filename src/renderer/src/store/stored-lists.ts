// These lists are saved whole. Saving one that was never read would replace what is stored by next to nothing.
import type { MessageKey } from '#i18n/index.ts'
import { setState, type StoreState, storeT } from './state.ts'
import { notify, reportFailure } from './toasts.ts'

const LOAD_FAILED = {
  data: 'errors.loadFailed',
  presets: 'presets.loadFailed',
  props: 'props.loadFailed',
  macros: 'macros.loadFailed',
} as const satisfies Record<string, MessageKey>

/** `data` is what the first load reads: the running order, the themes and the settings. */
type StoredList = keyof typeof LOAD_FAILED

const read = new Set<StoredList>()

export const markRead = (list: StoredList): void => void read.add(list)
export const wasRead = (list: StoredList): boolean => read.has(list)

/** When it answers false, it has told the operator why. */
export function maySave(list: StoredList): boolean {
  if (!read.has(list)) notify(storeT()(LOAD_FAILED[list]), 'error')
  return read.has(list)
}

type Request = () => Promise<Partial<StoreState>>

export async function loadList(list: StoredList, request: Request): Promise<void> {
  try {
    setState(await request())
    markRead(list)
  } catch (error) {
    reportFailure(`Failed to load ${list}:`, error, LOAD_FAILED[list])
  }
}

/** Saves first and shows what the main process stored; after a failure the list is as it was. */
export async function saveList(
  list: StoredList,
  log: string,
  failed: MessageKey,
  request: Request,
): Promise<boolean> {
  if (!maySave(list)) return false
  try {
    setState(await request())
    return true
  } catch (error) {
    reportFailure(log, error, failed)
    return false
  }
}
