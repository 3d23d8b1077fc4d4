import { isTrustedRendererUrl, type RendererLocation } from './trust.ts'

/** What the web view reports with a permission query. */
export interface PermissionDetails {
  mediaType?: string
  mediaTypes?: string[]
  requestingUrl?: string
}

type Rule = (
  permission: string,
  details: PermissionDetails,
  pageUrl: string,
  location: RendererLocation,
) => boolean

const askingUrl = (details: PermissionDetails, pageUrl: string) => details.requestingUrl || pageUrl

function isVideoOnly({ mediaType, mediaTypes }: PermissionDetails): boolean {
  return mediaTypes
    ? mediaTypes.length > 0 && mediaTypes.every((type) => type === 'video')
    : mediaType === 'video'
}

export const isCameraPermission: Rule = (permission, details, pageUrl, location) =>
  permission === 'media' &&
  isVideoOnly(details) &&
  isTrustedRendererUrl(askingUrl(details, pageUrl), location)

/** Lets the music player name the output devices. It grants no microphone: that would take a request. */
export const isAudioOutputCheck: Rule = (permission, details, pageUrl, location) =>
  (permission === 'speaker-selection' || (permission === 'media' && details.mediaType === 'audio')) &&
  isTrustedRendererUrl(askingUrl(details, pageUrl), location)

/** Chromium asks for every MIDI access as "midiSysex", also for one without SysEx. */
export const isMidiPermission = (permission: string, pageUrl: string, location: RendererLocation): boolean =>
  (permission === 'midi' || permission === 'midiSysex') && isTrustedRendererUrl(pageUrl, location)

export const grantsRequest: Rule = (permission, details, pageUrl, location) =>
  permission === 'clipboard-sanitized-write' ||
  isMidiPermission(permission, pageUrl, location) ||
  isCameraPermission(permission, details, pageUrl, location)

export const passesCheck: Rule = (permission, details, pageUrl, location) =>
  grantsRequest(permission, details, askingUrl(details, pageUrl), location) ||
  isAudioOutputCheck(permission, details, pageUrl, location)
