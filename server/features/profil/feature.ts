import * as v from 'valibot';

import { countAttempt, refuseTooMany } from '../../core/attempts';
import { type Feature } from '../../core/feature';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { records } from '../../core/state';
import { codeFits, newCode, OTP_REQUESTS, type SentCode } from '../auth/otp';
import { fileSchema, keep, readForm } from '../foto/unggah';

declare module '../../core/state' {
  interface State {
    /** The codes that were sent to confirm a new number, by user name. */
    waOtp: Map<string, SentCode & { phone: string }>;
    /** A test makes it false for a server that can't send codes. */
    waGatewayReady: boolean;
  }
}

/** A mobile number as accounts hold it: digits only, with a leading 0. */
function nationalNumber(typed: string): string {
  const phone = typed.replace(/\D/g, '').replace(/^62/, '0');
  if (!/^08\d{8,12}$/.test(phone)) throw new Refusal(400, 'Format nomor tidak dikenal');
  return phone;
}

export const profil: Feature = [
  records('waOtp', () => new Map()),
  records('waGatewayReady', () => true),

  route('POST /api/profile/avatar', {}, async (call) => {
    const { file } = await readForm(call.incoming, fileSchema);
    if (file.type !== 'image/jpeg') throw new Refusal(415, 'Foto profil harus JPEG');
    const { hash } = await keep(call, file);
    call.user.image = `/foto/${hash}/avatar.jpg`;
    return { url: call.user.image };
  }),

  route('DELETE /api/profile/avatar', {}, ({ user }) => {
    user.image = null;
  }),

  route('GET /api/profile/wa/status', {}, ({ state, user }) => ({
    noWa: user.phone ? user.phone.replace(/^0/, '62') : null,
    waVerified: user.phoneVerified,
    gatewayReady: state.waGatewayReady,
  })),

  route('POST /api/profile/wa/start-otp', { body: v.object({ noWa: v.string() }) }, ({ body, user, ...context }) => {
    const phone = nationalNumber(body.noWa);
    if (!context.state.waGatewayReady) throw new Refusal(503, 'Gateway WhatsApp tidak aktif');
    const key = `wa ${user.username}`;
    refuseTooMany(context, key, OTP_REQUESTS);
    countAttempt(context, key);
    context.state.waOtp.set(user.username, { ...newCode(context, user.username), phone });
  }),

  route(
    'POST /api/profile/wa/verify',
    { body: v.object({ noWa: v.string(), code: v.string() }) },
    ({ state, user, now, body }) => {
      const sent = state.waOtp.get(user.username);
      if (sent?.phone !== nationalNumber(body.noWa) || !codeFits(sent, body.code, now())) {
        throw new Refusal(400, 'OTP salah atau kadaluarsa');
      }
      state.waOtp.delete(user.username);
      Object.assign(user, { phone: sent.phone, phoneVerified: true });
    },
  ),

  route('DELETE /api/profile/wa', {}, ({ user }) => {
    Object.assign(user, { phone: '', phoneVerified: false });
  }),
];
