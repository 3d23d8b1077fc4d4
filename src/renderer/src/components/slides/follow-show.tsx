import { type RefObject, useLayoutEffect, useRef } from 'react'
import { useShallow } from 'zustand/react/shallow'
import { type StoreState, useStore } from '../../store/state.ts'
import { prefersReducedMotion } from '../../ui/index.ts'

/** Further than this many panes a glide would only draw thumbnails that nobody sees. */
const GLIDE_PANES = 2

function bring(pane: Element, selector: string, block: 'start' | 'nearest', glide: boolean): void {
  const element = pane.querySelector(selector)
  if (!element) return
  const distance = Math.abs(element.getBoundingClientRect().top - pane.getBoundingClientRect().top)
  const smooth = glide && distance < GLIDE_PANES * pane.clientHeight && !prefersReducedMotion()
  element.scrollIntoView({ block, behavior: smooth ? 'smooth' : 'instant' })
}

export const cardOf = (itemId: string, index: number) =>
  `[data-cards-of="${CSS.escape(itemId)}"] > :nth-child(${index + 1}) > button`

function placeInShow({ presentation: { preview, program, isLive }, selectedItemId, playlist }: StoreState) {
  const target = preview ?? (isLive ? program : null)
  return {
    hasPages: playlist.length > 0,
    selectedId: selectedItemId,
    programId: program?.itemId,
    targetId: target?.itemId,
    targetIndex: target?.slideIndex ?? 0,
    // A loop that runs in another item must not pull the view back at each of its steps.
    programIndex: program?.itemId === target?.itemId ? program?.slideIndex : undefined,
  }
}

/**
 * Keeps the cue's card in view, or the live one while nothing is cued, and brings a picked row's group to the top.
 * It stands after the pane and draws nothing, so that a step of the show does not draw the pane again.
 */
export function FollowShow({ paneRef }: { paneRef: RefObject<HTMLElement | null> }) {
  const place = useStore(useShallow(placeInShow))
  const last = useRef<typeof place>(undefined)
  const pickedId = useRef<string>(undefined)

  useLayoutEffect(() => {
    const [pane, before] = [paneRef.current, last.current]
    // After a reload the pages follow the rows, and every group then moves.
    if (!place.hasPages) return
    last.current = place
    if (!pane || before === place) return
    const { selectedId, programId, targetId, targetIndex, programIndex } = place
    const group = `[data-group-of="${CSS.escape(selectedId ?? '')}"]`
    // The selection also follows the program; then the cue is what the operator needs to see.
    const followed = before && programId === selectedId && before.programId !== programId
    const picked = selectedId !== before?.selectedId && selectedId !== targetId && !followed
    if (selectedId && picked && pane.querySelector(group)) {
      pickedId.current = selectedId
      return bring(pane, group, 'start', !!before)
    }

    const moved =
      targetId !== before?.targetId ||
      targetIndex !== before?.targetIndex ||
      programIndex !== before?.programIndex
    if (!targetId || !(moved || selectedId !== before?.selectedId)) return
    // The pick's own cue arrives a moment later: its card would stop the group on the way to the top.
    const isCueOfPick = pickedId.current === targetId && targetIndex === 0
    pickedId.current = undefined
    if (!isCueOfPick) bring(pane, cardOf(targetId, targetIndex), 'nearest', !!before)
  }, [place, paneRef])

  // In a pane of another width every card has moved.
  useLayoutEffect(() => {
    const pane = paneRef.current
    if (!pane) return undefined
    let width = pane.offsetWidth
    const observer = new ResizeObserver(() => {
      if (pane.offsetWidth === width) return
      width = pane.offsetWidth
      const { targetId, targetIndex = 0 } = last.current ?? {}
      if (targetId) bring(pane, cardOf(targetId, targetIndex), 'nearest', false)
    })
    observer.observe(pane)
    return () => observer.disconnect()
  }, [paneRef])

  return null
}
