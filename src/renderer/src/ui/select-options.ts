import {
  Children,
  type ComponentProps,
  type CSSProperties,
  Fragment,
  isValidElement,
  type ReactNode,
} from 'react'

export interface Option {
  value: string
  label: string
  disabled: boolean
  /** A font picker shows each name in its own font. */
  style: CSSProperties | undefined
  /** The label of its optgroup. */
  group: string | undefined
}

const textOf = (content: ReactNode): string =>
  Children.toArray(content)
    .filter((part) => typeof part === 'string' || typeof part === 'number')
    .join('')

/** The option elements among a select's children, out of their groups and fragments. */
export function readOptions(children: ReactNode, group?: string): Option[] {
  return Children.toArray(children).flatMap((child) => {
    if (!isValidElement<ComponentProps<'option'>>(child)) return []
    const { type, props } = child
    if (type === 'optgroup' || type === Fragment) return readOptions(props.children, props.label ?? group)
    if (type !== 'option') return []
    const value = String(props.value ?? '')
    return {
      value,
      label: textOf(props.children) || value,
      disabled: !!props.disabled,
      style: props.style,
      group,
    }
  })
}

export function filterOptions(options: Option[], query: string): Option[] {
  const wanted = query.trim().toLowerCase()
  return options.filter((option) => option.label.toLowerCase().includes(wanted))
}
