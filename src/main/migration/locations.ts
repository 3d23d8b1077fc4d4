/*
 * Lists the folders where other programs are expected to keep their libraries, worked out from the
 * platform and the user's folders alone. The disk is not consulted, so a listed folder need not
 * exist.
 */
import { posix, win32 } from 'node:path'
import type { MigrationApp } from '#core/library/migration.ts'

export interface UserFolders {
  platform: string
  home: string
  appData: string
  documents: string
}

export interface SourceLocation {
  app: MigrationApp
  dir: string
}

function openLpFolders({ platform, home, appData }: UserFolders): string[][] {
  if (platform === 'win32') return [[appData, 'openlp', 'data']]
  if (platform === 'darwin') return [[home, 'Library', 'Application Support', 'openlp', 'Data']]
  return [
    [home, '.local', 'share', 'openlp'],
    [home, '.openlp', 'data'],
  ]
}

/** Where the other programs keep their libraries unless they are told otherwise. */
export function candidateLocations(folders: UserFolders): SourceLocation[] {
  // The platform passed in picks the separator, not the system that runs this: with win32 the
  // names are joined by backslashes even on Linux.
  const paths = folders.platform === 'win32' ? win32 : posix
  const at = (app: MigrationApp, ...names: string[]) => ({ app, dir: paths.join(...names) })
  const { documents } = folders
  return [
    ...openLpFolders(folders).map((names) => at('openlp', ...names)),
    at('opensong', documents, 'OpenSong'),
    ...[6, 5, 4].map((version) => at('propresenter', documents, `ProPresenter${version}`)),
    at('songbeamer', documents, 'SongBeamer', 'Songs'),
  ]
}
