import type { Slide } from '#core/slide.ts'
import { type GroupKind, groupOf, isContinuationPage } from '#core/songs/groups.ts'

/** For the operator only: the ink of a page's label, which its stripe takes too. */
export const GROUP_TEXT: Record<GroupKind, string | undefined> = {
  verse: 'text-verse',
  chorus: 'text-chorus',
  'pre-chorus': 'text-prechorus',
  bridge: 'text-bridge',
  tag: 'text-tag',
  intro: 'text-intro',
  outro: 'text-intro',
  other: undefined,
}

const GROUP_KEYS: Partial<Record<GroupKind, string>> = { chorus: 'C', 'pre-chorus': 'P', bridge: '⇧B' }

/** The key that jumps to this page. */
export function groupKey(page: Pick<Slide, 'label'>): string | undefined {
  if (isContinuationPage(page)) return undefined
  const { kind, n = 0 } = groupOf(page)
  return kind === 'verse' && n >= 1 && n <= 9 ? `${n}` : GROUP_KEYS[kind]
}
