import type { RefObject } from 'react'
import { useListener } from '../utils/hooks/use-listener.ts'

/** With `ignoreOverlays`, a press in another floating panel (a select's list, a menu) is not outside either. */
export function useOutsidePress(
  open: boolean,
  elements: (RefObject<Element | null> | undefined)[],
  onOutside: () => void,
  ignoreOverlays = false,
): void {
  function onPress(event: MouseEvent) {
    // The path is fixed when the press begins; its target may have left the page by the time it gets here.
    const path = event.composedPath().filter((node) => node instanceof Element)
    const inside = (node: Element) =>
      elements.some((ref) => ref?.current === node) ||
      (ignoreOverlays && node.hasAttribute('data-overlay-root'))
    if (!path.some(inside)) onOutside()
  }
  useListener(document, 'mousedown', onPress, { active: open })
}
