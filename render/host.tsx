// The box in a page that the canvas is scaled into.
import { type CSSProperties, type ReactNode, type RefObject, useLayoutEffect, useMemo, useState } from 'react'
import { CANVAS_HEIGHT, CANVAS_WIDTH } from '#core/canvas.ts'
import { type StageGeometry, stageGeometry } from './geometry.ts'
import type { Size } from './text/model.ts'
import { boxStyle, NO_INHERITANCE } from './views/styles.ts'

/** Both sides, or `fill`, or the width alone; with none of them the host is as wide as its parent. */
export interface HostSizing {
  width?: number | undefined
  height?: number | undefined
  fill?: boolean | undefined
  aspectRatio?: number | undefined
}

export interface HostStyling {
  className?: string | undefined
  /** Applied last. */
  style?: CSSProperties | undefined
}

const NO_SIZE: Size = { width: 0, height: 0 }

/** Not the bounding box: that is too small while a dialog around the host still zooms in. */
function layoutSize(node: HTMLElement): Size {
  if (node.offsetWidth === 0) return NO_SIZE
  const { width, height } = getComputedStyle(node)
  return { width: Number.parseFloat(width), height: Number.parseFloat(height) }
}

export function useElementSize(host: RefObject<HTMLElement | null>, fixed?: Size): Size {
  const [size, setSize] = useState(NO_SIZE)
  const isFixed = fixed !== undefined
  useLayoutEffect(() => {
    const node = host.current
    if (isFixed || !node) return undefined
    const measure = () => {
      const next = layoutSize(node)
      setSize((last) => (last.width === next.width && last.height === next.height ? last : next))
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(node)
    return () => observer.disconnect()
  }, [host, isFixed])
  return fixed ?? size
}

export function useHost(host: RefObject<HTMLElement | null>, sizing: HostSizing) {
  const { fill, aspectRatio: asked = 0 } = sizing
  const aspectRatio = asked > 0 ? asked : CANVAS_WIDTH / CANVAS_HEIGHT
  const fixed =
    sizing.width === undefined || (fill && sizing.height === undefined)
      ? undefined
      : { width: sizing.width, height: sizing.height ?? sizing.width / aspectRatio }
  const { width, height } = useElementSize(host, fixed)
  const geometry = useMemo(() => stageGeometry(width, height), [width, height])
  const style: CSSProperties = {
    position: 'relative',
    overflow: 'hidden',
    ...(fixed ?? (fill ? { width: '100%', height: '100%' } : { width: '100%', aspectRatio })),
  }
  return { width, height, geometry, style }
}

/** Its children are laid out in canvas pixels. */
export function ScaledCanvas({ geometry, children }: { geometry: StageGeometry; children: ReactNode }) {
  const { scale, offsetX, offsetY } = geometry
  if (scale <= 0) return null
  return (
    <div
      style={{
        ...NO_INHERITANCE,
        ...boxStyle({ x: offsetX, y: offsetY, w: CANVAS_WIDTH, h: CANVAS_HEIGHT }),
        transform: `scale(${scale})`,
        transformOrigin: '0 0',
        overflow: 'hidden',
      }}
    >
      {children}
    </div>
  )
}
