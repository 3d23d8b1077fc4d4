import { Button, type ButtonProps, cn, Icon, type IconName, Tooltip } from '../../ui/index.ts'

/** In a narrow header a button's word remains as its accessible name only, so that the header keeps to one row. */
export const GRID_HEADER_LABEL = 'sr-only @min-[640px]:not-sr-only'

interface HeaderButtonProps extends ButtonProps {
  icon: IconName
  label: string
}

/** One of an item's controls above its slides. Its children are badges after the word. */
export function HeaderButton({ icon, label, className, children, ...props }: HeaderButtonProps) {
  return (
    <Tooltip label={label}>
      <Button variant="outline" size="sm" className={cn('relative px-2.25', className)} {...props}>
        <Icon name={icon} />
        <span className={GRID_HEADER_LABEL}>{label}</span>
        {children}
      </Button>
    </Tooltip>
  )
}
