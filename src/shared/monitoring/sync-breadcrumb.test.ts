import { env } from '@/config/env';
import { sentReports, throwUncaught } from '@/platform/crash-reports/index.node';
import { stopClock } from '@/testing/clock';

import { initSentry } from './sentry';
import { captureSyncException, syncBreadcrumb } from './sync-breadcrumb';

test('a failed delivery is reported with what groups it, and with the deliveries before', async () => {
  stopClock();
  jest.replaceProperty(env, 'sentryDsn', 'http://kunci@127.0.0.1/1');
  initSentry();
  const photo = { kind: 'foto', laporanType: 'temuan', laporanId: 't1' };
  syncBreadcrumb({ ...photo, event: 'success', message: 'terkirim' });
  syncBreadcrumb({ ...photo, event: 'retry', message: 'dicoba lagi', attempts: 2, httpStatus: 503 });
  syncBreadcrumb({ ...photo, event: 'permanent_fail', message: 'ditolak', httpStatus: 422, errorCode: 'validation' });
  captureSyncException(new Error('ditolak'), { ...photo, event: 'permanent_fail', httpStatus: 422 });
  captureSyncException(new Error('putus'), { kind: 'foto', event: 'network_error', laporanType: '', httpStatus: 0 });
  await Promise.all([throwUncaught(new Error('mulai')), jest.advanceTimersByTimeAsync(100)]);

  const [rejected, dropped] = JSON.parse(JSON.stringify(sentReports)) as typeof sentReports;
  expect(rejected!.breadcrumbs).toMatchObject([
    { category: 'sync.foto', type: 'info', level: 'info', message: 'terkirim' },
    {
      type: 'default',
      level: 'warning',
      data: { event: 'retry', laporan_type: 'temuan', laporan_id: 't1', attempts: 2, http_status: 503 },
    },
    { type: 'default', level: 'error', data: { http_status: 422, error_code: 'validation' } },
  ]);
  expect(rejected).toMatchObject({
    tags: {
      'sync.kind': 'foto',
      'sync.event': 'permanent_fail',
      'sync.laporan_type': 'temuan',
      'sync.http_status': '422',
    },
    extra: { laporan_id: 't1' },
  });
  expect(dropped!.tags).toEqual({ 'sync.kind': 'foto', 'sync.event': 'network_error' });
});
