import { addBreadcrumb, captureException, setScope } from './sentry';

/** The outcome of delivering one mutation or photo. */
interface SyncEvent {
  /** What was delivered, such as "foto". */
  kind: string;
  event: 'success' | 'retry' | 'network_error' | 'permanent_fail';
  laporanType?: string;
  laporanId?: string;
  httpStatus?: number;
}

const LEVELS = { success: 'info', retry: 'warning', network_error: 'warning', permanent_fail: 'error' } as const;

export function syncBreadcrumb(event: SyncEvent & { message: string; attempts?: number; errorCode?: string }): void {
  addBreadcrumb({
    category: `sync.${event.kind}`,
    type: event.event === 'success' ? 'info' : 'default',
    level: LEVELS[event.event],
    message: event.message,
    data: {
      event: event.event,
      laporan_type: event.laporanType,
      laporan_id: event.laporanId,
      attempts: event.attempts,
      http_status: event.httpStatus,
      error_code: event.errorCode,
    },
  });
}

export function captureSyncException(failure: unknown, event: SyncEvent): void {
  const { kind, event: name, laporanType, laporanId, httpStatus } = event;
  captureException(failure, {
    tags: {
      'sync.kind': kind,
      'sync.event': name,
      ...(laporanType && { 'sync.laporan_type': laporanType }),
      ...(httpStatus && { 'sync.http_status': String(httpStatus) }),
    },
    extra: { laporan_id: laporanId },
  });
}

interface SyncUser {
  id: string;
  ulpKey?: string | null;
  up3Key?: string | null;
  role?: string | null;
}

/** Sets the user and the units of all further reports. */
export function setSyncUserScope({ id, ulpKey, up3Key, role }: SyncUser): void {
  setScope(
    { id },
    { 'user.ulp_key': ulpKey ?? 'unknown', 'user.up3_key': up3Key ?? 'unknown', 'user.role': role ?? 'unknown' },
  );
}

export function clearSyncUserScope(): void {
  setScope(null, { 'user.ulp_key': undefined, 'user.up3_key': undefined, 'user.role': undefined });
}
