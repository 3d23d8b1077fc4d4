/** A select that is hidden from assistive technology is the one inside the kit's Select. */
export const FOCUSABLE =
  ':is(a[href], button, input:not([type="hidden"]), select:not([aria-hidden]), textarea, [tabindex]:not([tabindex="-1"])):not(:disabled)'

export const AUTOFOCUS = ':is([autofocus], [data-autofocus]):not(:disabled)'

const isPassedOverRadio = (element: Element): boolean =>
  element instanceof HTMLInputElement && element.matches('[type="radio"]:not(:checked, :indeterminate)')

/** Where Tab really stops: not on what is hidden, nor on the unchosen members of a group with one tab stop. */
export function tabStops(container: Element | null): HTMLElement[] {
  return [...(container?.querySelectorAll<HTMLElement>(FOCUSABLE) ?? [])].filter(
    (element) =>
      element.tabIndex >= 0 &&
      !isPassedOverRadio(element) &&
      element.checkVisibility({ visibilityProperty: true }),
  )
}

/** Whether the next Tab would end outside. The focused element need not be a stop itself: a panel or an alert is none. */
export function tabLeaves(container: Element, backwards: boolean): boolean {
  const focused = document.activeElement
  if (!focused || !container.contains(focused)) return true
  const onwards = backwards ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING
  return !tabStops(container).some((stop) => focused.compareDocumentPosition(stop) & onwards)
}
