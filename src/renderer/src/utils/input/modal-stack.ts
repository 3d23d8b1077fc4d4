import { createContext, use, useEffect, useMemo } from 'react'
import { useLatest } from '../hooks/use-latest.ts'

/** One open dialog, popover, menu or select list. */
export interface ModalLayer {
  readonly id: number
  /** The overlay that this one is rendered inside. */
  readonly parent: ModalLayer | null
  /** Asks the owner to close; the layer stays until the owner does. */
  readonly close: () => void
}

export const OVERLAY_SELECTOR = '[data-overlay-root], [role="dialog"][aria-modal="true"]'
export const STALE_GRACE_MS = 1000

export const ModalLayerContext = createContext<ModalLayer | null>(null)

/** Bottom first. */
let stack: ModalLayer[] = []
let lastId = 0
let lastRegisteredAt = 0

const createLayer = (parent: ModalLayer | null, close: () => void): ModalLayer => ({
  id: ++lastId,
  parent,
  close,
})

function descendsFrom({ parent }: ModalLayer, ancestor: ModalLayer): boolean {
  return parent !== null && (parent === ancestor || descendsFrom(parent, ancestor))
}

/** Shift+Escape is left alone: it clears the output. */
function closeTopOnEscape(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.shiftKey || event.defaultPrevented || event.isComposing) return
  const top = stack.at(-1)
  if (!top) return
  top.close()
  event.preventDefault()
  event.stopPropagation()
}

function register(layer: ModalLayer): void {
  if (stack.includes(layer)) return
  lastRegisteredAt = Date.now()
  // A child's effects run first, so an overlay that opens together with its parent is here already.
  const nested = stack.findIndex((other) => descendsFrom(other, layer))
  stack.splice(nested < 0 ? stack.length : nested, 0, layer)
  // On the window, so that every field and every listener of the document has had the key before.
  window.addEventListener('keydown', closeTopOnEscape)
}

function unregister(layer: ModalLayer): void {
  stack = stack.filter((other) => other !== layer)
}

export function useModalLayer(open: boolean, onClose: () => void): ModalLayer {
  const parent = use(ModalLayerContext)
  const close = useLatest(onClose)
  const layer = useMemo(() => createLayer(parent, close), [parent, close])
  useEffect(() => {
    if (!open) return
    register(layer)
    return () => unregister(layer)
  }, [open, layer])
  return layer
}

/** Also drops layers that have nothing on screen: a leak must not switch the live shortcuts off for a whole show. */
export function hasOpenModal(): boolean {
  if (stack.length === 0) return false
  if (Date.now() - lastRegisteredAt <= STALE_GRACE_MS || document.querySelector(OVERLAY_SELECTOR)) return true
  console.warn(`[modal-stack] dropped ${stack.length} stale layer(s): no overlay on screen`)
  stack = []
  return false
}

export const isTopLayer = (layer: ModalLayer | null | undefined): boolean => !!layer && stack.at(-1) === layer

export const openModalCount = (): number => stack.length
