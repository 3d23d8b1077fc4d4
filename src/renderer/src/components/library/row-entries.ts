/*
 * Builds the menu entries and the delete question that library rows have in common, leaving the
 * work itself to the caller's callbacks.
 */
import type { Translator } from '#i18n/index.ts'
import type { ConfirmFn, DropdownMenuItem } from '../../ui/index.ts'

/** Where a row stands in its list. */
export interface RowPlace {
  first: boolean
  last: boolean
}

/**
 * A lone row is both first and last, so moveEntries disables both directions.
 */
export const placeOf = (index: number, list: readonly unknown[]): RowPlace => ({
  first: index === 0,
  last: index === list.length - 1,
})

export const editEntry = (t: Translator, onSelect: () => void): DropdownMenuItem => ({
  label: t('common.edit'),
  icon: 'edit',
  onSelect,
})

export const moveEntries = (
  t: Translator,
  { first, last }: RowPlace,
  move: (step: 1 | -1) => unknown,
): DropdownMenuItem[] => [
  { label: t('ui.moveUp'), icon: 'arrowUp', disabled: first, onSelect: () => move(-1) },
  { label: t('ui.moveDown'), icon: 'arrowDown', disabled: last, onSelect: () => move(1) },
]

/**
 * Only asks: the confirm call's result is returned, and deleting is up to the caller.
 */
export const confirmDelete = (t: Translator, confirm: ConfirmFn, name: string, description: string) =>
  confirm({ title: t('confirm.deleteTitle', { name }), description, confirmLabel: t('common.delete') })
