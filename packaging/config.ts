// What electron-builder makes. Name and version come from package.json, certificates from the environment.
import { chmodSync, copyFileSync, renameSync } from 'node:fs'
import { join } from 'node:path'
import { MAKER_COPYRIGHT, PRODUCT_NAME, UPDATE_BASE_URL } from '../core/brand/product.ts'
import { DEEP_LINK_SCHEME } from '../core/calvesta/deep-link.ts'
import manifest from '../package.json' with { type: 'json' }

/** A version such as 1.2.0-beta.1 is a beta. */
export const CHANNEL = manifest.version.includes('-') ? 'beta' : 'stable'

const ENTITLEMENTS = 'packaging/entitlements.plist'

/** The builder's `executableArgs` reach only the menu entry: not a double click, nor the restart after an update. */
function putLauncherInFront(pack: { electronPlatformName: string; appOutDir: string }): void {
  if (pack.electronPlatformName !== 'linux') return
  const executable = join(pack.appOutDir, manifest.name)
  renameSync(executable, `${executable}-bin`)
  copyFileSync('packaging/launcher.sh', executable)
  chmodSync(executable, 0o755)
}

export default {
  // Never change it: the system and the updater would take the next version for another program.
  appId: 'com.calvesta.orvanta',
  copyright: MAKER_COPYRIGHT,
  files: ['out/**', '!out/.built-from', '!node_modules/**'],
  // For the worker threads.
  asarUnpack: ['out/main/**'],
  npmRebuild: false,
  // The one package that cannot be bundled. Beside the archive, `require` finds it and the system can load its binary.
  extraResources: [
    {
      from: 'node_modules/koffi',
      to: 'node_modules/koffi',
      filter: ['package.json', 'LICENSE.txt', '**/*.cjs'],
    },
    { from: 'node_modules/@koromix', to: 'node_modules/@koromix', filter: ['koffi-*/**'] },
  ],
  afterPack: putLauncherInFront,
  protocols: { name: PRODUCT_NAME, schemes: [DEEP_LINK_SCHEME] },
  // Without a channel the feed files are called latest*.yml, which the program never asks for.
  publish: { provider: 'generic', url: `${UPDATE_BASE_URL}/${CHANNEL}`, channel: CHANNEL },
  artifactName: '${name}-${version}-${os}-${arch}.${ext}',
  linux: {
    target: 'AppImage',
    icon: 'build/icon.png',
    category: 'Office',
    // An update renames a file that has a version in its name, and so breaks the shortcuts to it.
    artifactName: '${name}-${arch}.${ext}',
  },
  // The default would add --no-sandbox.
  appImage: { executableArgs: [] },
  // A signed build takes its `publisherName` from the certificate, and then checks the signature of every update.
  win: { target: 'nsis', icon: 'build/icon.ico' },
  mac: {
    // The updater needs the zip, and a signed program.
    target: ['dmg', 'zip'],
    // Only macOS can make it, so scripts/package.ts draws it there when it is missing.
    icon: 'build/icon.icns',
    category: 'public.app-category.productivity',
    entitlements: ENTITLEMENTS,
    entitlementsInherit: ENTITLEMENTS,
    extendInfo: {
      NSCameraUsageDescription: 'A camera can be shown behind your slides.',
      NSDocumentsFolderUsageDescription: 'Songs that other programs keep there can be imported.',
      NSLocalNetworkUsageDescription:
        'Phones, stage screens and NDI receivers reach the show over your network.',
    },
  },
}
