import * as v from 'valibot';

import { appendFile } from '@/platform/upload';
import { apiClient } from '@/shared/api/client';
import { bukanPesan } from '@/shared/api/daftar-jawaban';
import { objectAnswer } from '@/shared/api/http';
import { log } from '@/shared/monitoring/log';
import { amplop, teksOpsional } from '@/shared/schemas/dasar';

const waStatusSchema = amplop({
  /** Verified or not; empty or absent when none is registered. */
  noWa: teksOpsional,
  waVerified: v.nullish(v.boolean(), false),
  /** False when the server can't send codes. */
  gatewayReady: v.nullish(v.boolean(), true),
});

export type WaStatus = v.InferOutput<typeof waStatusSchema>;

/** These calls need a connection: nothing is queued or tried again. */
export const profileApi = {
  avatar: {
    async upload(uri: string): Promise<{ url: string }> {
      const form = new FormData();
      await appendFile(form, 'file', { uri, name: 'avatar.jpg', type: 'image/jpeg' });
      const { data } = await apiClient.post('/api/profile/avatar', form);
      log.info('Avatar uploaded');
      return v.parse(amplop({ url: v.string() }), data);
    },

    async remove(): Promise<void> {
      const isDone = async () => !objectAnswer((await apiClient.get('/api/me')).data).image;
      await apiClient.delete('/api/profile/avatar', undefined, { isDone });
      log.info('Avatar removed');
    },
  },

  /** Numbers go as they were typed. The server checks and normalises them. */
  wa: {
    async status(): Promise<WaStatus> {
      return v.parse(waStatusSchema, bukanPesan((await apiClient.get('/api/profile/wa/status')).data));
    },

    /** An empty answer will do: whoever waits for the code in vain can ask for another. */
    async startOtp(noWa: string): Promise<void> {
      await apiClient.post('/api/profile/wa/start-otp', { noWa: noWa.trim() });
      log.info('WA OTP requested');
    },

    async verify({ noWa, code }: { noWa: string; code: string }): Promise<void> {
      // After an empty answer, as after none, the caller asks for the status.
      await apiClient.post('/api/profile/wa/verify', { noWa: noWa.trim(), code: code.trim() }, { expectsObject: true });
      log.info('WA verified');
    },

    async remove(): Promise<void> {
      const isDone = async () => !(await profileApi.wa.status()).noWa;
      await apiClient.delete('/api/profile/wa', undefined, { isDone });
      log.info('WA removed');
    },
  },
};
