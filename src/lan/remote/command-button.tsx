import type { ComponentProps } from 'react'
import { cmd, type CommandName, useBusy } from './commands.ts'

interface CommandButtonProps extends Omit<ComponentProps<'button'>, 'onClick'> {
  command: CommandName
  payload?: Record<string, string>
}

/** Busy until its command is answered. Never truly disabled: it would lose the focus, and the next Enter be Take. */
export function CommandButton({ command, payload = {}, disabled = false, ...props }: CommandButtonProps) {
  const control = [command, ...Object.values(payload)].join(' ')
  const busy = useBusy(control)
  return (
    <button
      aria-disabled={busy || disabled}
      onClick={() => disabled || void cmd(command, payload, control)}
      {...props}
    />
  )
}
