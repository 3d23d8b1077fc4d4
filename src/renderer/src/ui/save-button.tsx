import { useT } from '../i18n.tsx'
import { Button, type ButtonProps } from './button.tsx'
import { Tooltip } from './tooltip.tsx'

/** Only shows the shortcut: give the same action to the dialog's `onSave`. */
export function SaveButton({ children, ...props }: ButtonProps) {
  const save = useT()('common.save')
  return (
    <Tooltip label={typeof children === 'string' ? children : save} shortcut="Mod+S">
      <Button {...props}>{children ?? save}</Button>
    </Tooltip>
  )
}
