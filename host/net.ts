import * as http from 'node:http'
import * as https from 'node:https'
import { strict } from './contract.ts'
import { switchValue } from './switches.ts'

/** For tests: every request goes to this loopback port, whatever its address, so the program needs no override. */
const loopbackPort = switchValue('--host-request-port')

function request({ session: _session, ...options }: http.RequestOptions & { session?: unknown }) {
  if (loopbackPort)
    return http.request({ ...options, protocol: 'http:', hostname: '127.0.0.1', port: loopbackPort })
  return (options.protocol === 'http:' ? http : https).request(options)
}

export const net = strict('net', { fetch, request })
