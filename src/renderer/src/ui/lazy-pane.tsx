import {
  type ComponentProps,
  createContext,
  type RefObject,
  use,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { PanelBody } from './panel.tsx'
import { createViewWatcher, type ViewWatcher } from './view-watcher.ts'

const WatcherContext = createContext<ViewWatcher | null>(null)

interface LazyPaneProps extends Omit<ComponentProps<'div'>, 'ref'> {
  ref?: RefObject<HTMLDivElement | null> | undefined
}

/** A panel's scrolling body whose rows or cards ask `useNearView` before they draw what is costly. */
export function LazyPane({ ref, ...props }: LazyPaneProps) {
  const ownRef = useRef<HTMLDivElement>(null)
  const paneRef = ref ?? ownRef
  const [watcher] = useState(createViewWatcher)
  useLayoutEffect(() => (paneRef.current ? watcher.attach(paneRef.current) : undefined), [paneRef, watcher])
  return (
    <WatcherContext value={watcher}>
      <PanelBody ref={paneRef} {...props} />
    </WatcherContext>
  )
}

/** The element must have its final size either way. Outside a `LazyPane` everything is near. */
export function useNearView(ref: RefObject<Element | null>): boolean {
  const watcher = use(WatcherContext)
  const [near, setNear] = useState(false)
  useLayoutEffect(() => (ref.current ? watcher?.watch(ref.current, setNear) : undefined), [ref, watcher])
  return near || !watcher
}
