/*
 * Hangs the outputs button into the shell's rail as `outputs`.
 */
import type { Slots } from '../shell/slots.ts'
import { OutputsButton } from './outputs-button.tsx'

export const slots: Slots = { railTools: { outputs: OutputsButton } }
