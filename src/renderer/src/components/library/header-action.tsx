// The main action in a section's header, as a button or as a menu.
import {
  Button,
  type ButtonProps,
  cn,
  DropdownMenu,
  type DropdownMenuProps,
  Icon,
  type IconName,
  Spinner,
} from '../../ui/index.ts'

interface FaceProps {
  icon?: IconName | undefined
  busy?: boolean | undefined
  children: string
}

/** In a narrow header the word goes, so that the title is never cut. */
function Face({ icon = 'plus', busy, children }: FaceProps) {
  return (
    <>
      {busy ? <Spinner size={14} /> : <Icon name={icon} size={14} />}
      <span className="@max-[18rem]/header:sr-only in-data-long-title:@max-[20rem]/header:sr-only">
        {children}
      </span>
    </>
  )
}

export function HeaderAction({
  icon,
  busy,
  children,
  className,
  ...props
}: FaceProps & Omit<ButtonProps, 'children'>) {
  return (
    <Button
      variant="outline"
      size="sm"
      inactive={busy}
      aria-busy={busy || undefined}
      className={cn('h-7 px-2', className)}
      {...props}
    >
      <Face icon={icon} busy={busy}>
        {children}
      </Face>
    </Button>
  )
}

export function HeaderMenu({
  label,
  items,
  ...face
}: FaceProps & Pick<DropdownMenuProps, 'label' | 'items'>) {
  return <DropdownMenu label={label} items={items} className="h-7 px-2" trigger={<Face {...face} />} />
}
