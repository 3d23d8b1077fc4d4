/*
 * Puts the props panel into the library as its `props` section.
 */
import type { Slots } from '../shell/slots.ts'
import { PropsPanel } from './props-panel.tsx'

export const slots: Slots = { librarySections: { props: PropsPanel } }
