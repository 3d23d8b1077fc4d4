/*
 * Holds the device scopes, port numbers and status shapes of the remote servers. Its two guards
 * narrow unknown values to a scope or to a usable port.
 */
import { isIntegerIn, isOneOf } from '../parse.ts'

/**
 * The type and the guard below both derive from this list, so a new scope reaches both.
 */
export const REMOTE_DEVICE_SCOPES = ['control', 'stage'] as const
export type RemoteDeviceScope = (typeof REMOTE_DEVICE_SCOPES)[number]

export const isDeviceScope = (value: unknown): value is RemoteDeviceScope =>
  isOneOf(REMOTE_DEVICE_SCOPES, value)

export const PIN_LENGTH = 6
export const MAX_DEVICE_NAME = 60

export const DEFAULT_REMOTE_PORT = 7777
export const DEFAULT_OSC_PORT = 8765

export const MIN_LISTEN_PORT = 1024
export const MAX_LISTEN_PORT = 65_535

/**
 * Both ends are included and only whole numbers pass: 1024 is accepted, while 1023 and the text
 * "7777" are not.
 */
export const isListenPort = (value: unknown): value is number =>
  isIntegerIn(value, MIN_LISTEN_PORT, MAX_LISTEN_PORT)

/** A paired phone or an API key. */
export interface RemoteDevice {
  id: string
  name: string
  scope: RemoteDeviceScope
  createdAt: string
  lastSeenAt: string | null
  lastIp: string | null
}

export interface RemoteServerStatus {
  enabled: boolean
  /** 0 while stopped. */
  port: number
  urls: string[]
  lan?: boolean
  pin?: string
  pinExpiresAt?: number
  pinScope?: RemoteDeviceScope
  error?: string
}

export interface ApiKeyResult {
  /** Shown once: only its hash is stored. */
  token: string
  device: RemoteDevice
}

export interface OscStatus {
  enabled: boolean
  port: number
  lan: boolean
  error?: string
}
