/*
 * Draws an outlined button with a plus before its text; the caller's props override the defaults.
 */
import { Button, type ButtonProps, Icon } from '../../ui/index.ts'

/** A section header's main action. */
export function NewButton({ children, ...props }: ButtonProps) {
  return (
    <Button variant="outline" size="sm" className="h-7" {...props}>
      <Icon name="plus" size={14} />
      {children}
    </Button>
  )
}
