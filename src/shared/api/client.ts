import { v7 as uuidv7 } from 'uuid';
import { ValiError } from 'valibot';

import { env } from '@/config/env';
import { log } from '@/shared/monitoring/log';
import { noteServerTime } from '@/shared/network/phone-clock';
import type { ServerError } from '@/shared/schemas/galat-server';
import { getDeviceMeta } from '@/shared/secure/device';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';

import { createHttpClient, HttpError, isServersVerdict, UNKNOWN_ANSWER } from './http';
import { isTrustedApiUrl } from './trusted-host';

const readToken = () => secureStore.get(SECURE_KEYS.authToken);

let sesiDitolakHandler: (() => void) | null = null;

/** Called whenever the server rejects the token that is still stored. */
export function setSesiDitolakHandler(handler: () => void): void {
  sesiDitolakHandler = handler;
}

async function standardHeaders(address: string): Promise<Record<string, string>> {
  // Addresses that came with data may lead anywhere: neither the token nor the device is their business.
  if (!isTrustedApiUrl(address, [env.apiUrl])) return {};
  const [token, device] = await Promise.all([readToken(), getDeviceMeta()]);
  return {
    ...(token && { Authorization: `Bearer ${token}` }),
    Origin: env.apiUrl,
    'X-App-Source': 'mobile',
    'X-App-Version': device.appVersion,
    'X-App-Platform': device.platform,
    'X-App-OS-Version': device.osVersion,
    'X-Device-Id': device.deviceId,
    // People name their phones as they like; a header with anything but ASCII is never sent.
    'X-Device-Model': device.deviceModel.replace(/[^\x20-\x7e]/g, '?'),
    'X-Request-Id': uuidv7(),
    'X-Client-Timestamp': new Date().toISOString(),
  };
}

async function handleFailure({ status, isPage, path: url, method, message, headers }: HttpError): Promise<void> {
  if (status === undefined) log.warn('API network error', { url, message });
  else log.warn('API error', { status, url, method });

  // A public Wi-Fi that wants a login of its own says nothing of the token, and the officer would have to sign in again.
  if (status !== 401 || isPage || url.includes('/api/auth/')) return;
  const token = await readToken();
  if (!token || headers.get('Authorization') !== `Bearer ${token}`) return;
  log.warn('API 401 — token aktif ditolak, turun ke sesi offline', { url });
  sesiDitolakHandler?.();
}

export const apiClient = createHttpClient({
  baseUrl: () => env.apiUrl,
  timeoutMs: 30_000,
  headers: { 'Content-Type': 'application/json', Accept: 'application/json' },
  beforeRequest: standardHeaders,
  onServerDate(date, address) {
    if (isTrustedApiUrl(address, [env.apiUrl])) noteServerTime(date);
  },
  onFailure: handleFailure,
});

/** Whether the server says that it has nothing at this address: the `isDone` of a deletion. */
export const isGone = (path: string): Promise<boolean> =>
  apiClient.get(path).then(
    () => false,
    (failure: unknown) => isServersVerdict(failure, 404),
  );

export interface NormalizedError {
  /** Absent when no answer came or the failure isn't one of HTTP. */
  status?: number;
  message: string;
  /** No answer came: no connection, too late, or cancelled. */
  isNetworkError: boolean;
  isServerError: boolean;
}

function ownMessage(failure: unknown): string {
  // What a schema finds wrong with an answer is written for developers.
  if (failure instanceof ValiError) return UNKNOWN_ANSWER;
  return failure instanceof Error ? failure.message : 'Unknown error';
}

/** Turns any failure into a message and flags that screens can use. */
export function normalizeError(failure: unknown): NormalizedError {
  if (!(failure instanceof HttpError)) {
    return { message: ownMessage(failure), isNetworkError: false, isServerError: false };
  }
  const { status } = failure;
  const body = (failure.body ?? {}) as { [member in keyof ServerError]?: unknown };
  const told = [body.message, body.error].find((text) => typeof text === 'string');
  return {
    ...(status !== undefined && { status }),
    message: told ?? failure.message,
    isNetworkError: status === undefined,
    isServerError: status !== undefined && status >= 500,
  };
}

/** Without an answer, or with a gateway's error, nobody knows whether the server has done what it was asked. */
export function hasilTakPasti(failure: unknown): boolean {
  const { isNetworkError, isServerError } = normalizeError(failure);
  return isNetworkError || isServerError;
}
