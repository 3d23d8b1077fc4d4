import { newId } from '../../utils/ids.ts'

/** These can be edited, duplicated and made active, but not deleted. */
export const isBuiltInTheme = ({ id }: { id: string }): boolean => id.startsWith('default-')

export const makeThemeId = (): string => newId('theme')
