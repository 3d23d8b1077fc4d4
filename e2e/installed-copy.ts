// An installed Linux copy in a scratch folder, and the release feed that it reads, on loopback.
import { createHash } from 'node:crypto'
import { once } from 'node:events'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { createServer, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import type { UpdateChannel } from '#core/updates/updater.ts'
import { type LaunchOptions, type Program, removeDir, temporaryDir } from './program.ts'

export const OLD_FILE = '#!/bin/sh\n# the installed version\n'
export const NEW_VERSION = '99.0.0'

export interface Release {
  channel?: UpdateChannel
  notes?: string
  /** The download, when it is not the file that the feed's checksum describes. */
  serve?: (response: ServerResponse, file: Buffer) => void
}

export const updaterStatus = ({ operator }: Program) => operator.evaluate(() => window.api.updaterStatus())
export const checkFeed = ({ operator }: Program) => operator.evaluate(() => window.api.updaterCheck())

export class InstalledCopy {
  static async create(): Promise<InstalledCopy> {
    const copy = new InstalledCopy()
    await once(copy.#feed.listen(0, '127.0.0.1'), 'listening')
    return copy
  }

  /** An installed copy ignores the variable that moves the library, so it gets a home of its own. */
  readonly home = temporaryDir()
  readonly userDataDir = join(this.home, '.config', 'Calvesta Orvanta')
  readonly cache = join(this.home, '.cache')
  readonly appImage = join(this.home, 'orvanta.AppImage')
  /** The new version writes here what it found in the library's folder when it was started. */
  readonly startReport = join(this.home, 'started')
  downloads = 0
  readonly #routes = new Map<string, (response: ServerResponse) => void>()
  readonly #feed = createServer((request, response) => {
    const route = this.#routes.get(request.url?.split('?')[0] ?? '')
    if (route) route(response)
    else response.writeHead(404).end()
  })

  private constructor() {
    mkdirSync(this.userDataDir, { recursive: true })
    writeFileSync(this.appImage, OLD_FILE)
    writeFileSync(join(this.home, 'app-update.yml'), 'updaterCacheDirName: orvanta-updater\n')
    this.#announce('stable', { version: '0.0.1', files: [] })
  }

  launchOptions({ resources = this.home, env = {} } = {}): LaunchOptions {
    const { port } = this.#feed.address() as AddressInfo
    return {
      home: this.home,
      userDataDir: this.userDataDir,
      args: [`--host-resources=${resources}`, `--host-request-port=${port}`],
      env: { APPIMAGE: this.appImage, XDG_CACHE_HOME: this.cache, ORVANTA_DISABLE_UPDATES: '', ...env },
    }
  }

  installedFile(): string {
    return readFileSync(this.appImage, 'utf8')
  }

  /** Answers the new version's file, a shell script. */
  publish({ channel = 'stable', notes, serve }: Release = {}): string {
    const report = `'${this.startReport}'`
    const script = `#!/bin/sh
[ -z "$APPIMAGE_EXIT_AFTER_INSTALL" ] || exit 0
cd '${this.userDataDir}' && ls -d orvanta.sqlite* backups/* > ${report}.part && mv ${report}.part ${report}
`
    const file = Buffer.from(script)
    const sha512 = createHash('sha512').update(file).digest('base64')
    const files = [{ url: 'new.AppImage', sha512, size: file.length }]
    this.#announce(channel, { version: NEW_VERSION, files, releaseNotes: notes })
    this.#routes.set(`/orvanta/${channel}/new.AppImage`, (response) => {
      this.downloads++
      response.setHeader('content-length', file.length)
      if (serve) serve(response, file)
      else response.end(file)
    })
    return script
  }

  [Symbol.dispose](): void {
    this.#feed.close().closeAllConnections()
    removeDir(this.home)
  }

  /** JSON is YAML too. */
  #announce(channel: UpdateChannel, release: object): void {
    const name = `${channel}-linux${process.arch === 'x64' ? '' : `-${process.arch}`}.yml`
    this.#routes.set(`/orvanta/${channel}/${name}`, (response) => response.end(JSON.stringify(release)))
  }
}
