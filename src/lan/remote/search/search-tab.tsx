/*
 * Switches the search tab between songs and Bible. The chosen mode lives in a store outside the
 * component, so it survives an unmount. The songs are requested on mount, the Bibles only when
 * their mode is tapped; both loaders may be called repeatedly, as they return early when their
 * data is there.
 */
import { useEffect } from 'react'
import { create } from 'zustand'
import { Icon } from '../icon.tsx'
import { L } from '../texts.ts'
import { BiblePanel } from './bible-panel.tsx'
import { loadBibles } from './bible.ts'
import { SelectionBar } from './selection-bar.tsx'
import { loadSongs, SongsPanel } from './songs-panel.tsx'

const MODES = [
  { mode: 'songs', icon: 'music' },
  { mode: 'bible', icon: 'book' },
] as const

type SearchMode = (typeof MODES)[number]['mode']

const useSearch = create(() => ({ chosen: 'songs' as SearchMode }))

function switchSearch(chosen: SearchMode): void {
  useSearch.setState({ chosen })
  // Runs even if the Bible mode is already chosen, so another tap on it retries a list that failed
  // to load.
  if (chosen === 'bible') void loadBibles()
}

export function SearchTab() {
  const { chosen } = useSearch()
  useEffect(() => void loadSongs(), [])
  return (
    <>
      <div role="group" aria-label={L.tabSearch} className="switch">
        {MODES.map(({ mode, icon }) => (
          <button
            key={mode}
            className="button"
            aria-pressed={mode === chosen}
            onClick={() => switchSearch(mode)}
          >
            <Icon name={icon} size={16} />
            <span>{L[mode]}</span>
          </button>
        ))}
      </div>
      {chosen === 'songs' ? <SongsPanel /> : <BiblePanel />}
      {chosen === 'bible' && <SelectionBar />}
    </>
  )
}
