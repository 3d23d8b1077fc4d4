/*
 * Runs the virtual list in a real browser, since its columns and drawn rows come from measured
 * sizes.
 */
import '../styles/index.css'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { page, userEvent } from 'vitest/browser'
import { handleNavKeys } from '../utils/input/list-keys.ts'
import { VirtualList } from './virtual-list.tsx'

const tiles = (count: number) => (
  <div style={{ display: 'flex', width: 340, height: 300 }}>
    <VirtualList
      label="Tiles"
      items={Array.from({ length: count }, (_, index) => `tile ${index}`)}
      itemKey={(name) => name}
      itemHeight={(width) => width / 2}
      minItemWidth={100}
      onKeyDown={handleNavKeys}
    >
      {(name) => (
        <button type="button" data-nav>
          {name}
        </button>
      )}
    </VirtualList>
  </div>
)
/**
 * Exact, because `tile 1` would otherwise also match `tile 10`.
 */
const tile = (index: number) => page.getByRole('button', { name: `tile ${index}`, exact: true })

test('a long grid draws what is in view, and keeps the focus and the arrow keys far from it', async () => {
  const view = await render(tiles(3000))
  const pane = page.getByRole('list').element().parentElement!
  await tile(4).click()
  pane.scrollTop = pane.scrollHeight
  await expect.element(tile(2999)).toBeInViewport()
  expect(page.getByRole('listitem').all().length).toBeLessThan(50)

  // Three columns of at least 100 fit into 340, so twenty presses lead from tile 4 to 4 + 20 × 3 =
  // 64, though the pane was scrolled to the end.
  await userEvent.keyboard('{ArrowDown>20/}')
  await expect.element(tile(64)).toHaveFocus()
  await expect.element(tile(64)).toBeInViewport()

  // The pane is still about twenty rows down when only one row is left.
  await view.rerender(tiles(2))
  await expect.element(tile(0)).toBeInViewport()
})
