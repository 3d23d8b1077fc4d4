import type { Slots } from '../shell/slots.ts'
import { OutputsTool } from './outputs-tool.tsx'

export const slots: Slots = { railTools: { outputs: OutputsTool } }
