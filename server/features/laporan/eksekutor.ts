/*
 * Decides whether YANTEK or NON-YANTEK did the work of a report, and lets an approver correct that
 * later. The first value is derived from the author's role; the PATCH route changes it on a stored
 * report and leaves the status alone. The route checks access, family and rights before it
 * compares values, and a real change ends in `catat`.
 */
import * as v from 'valibot';

import { type Role } from '../../accounts/roles';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { bukaLaporan, periksaPenyetuju } from './hak';
import { EKSEKUTOR } from './isian';
import { catat } from './riwayat';

/** Who did the work follows from the role of the report's author. Only an administrator chooses. */
export function tetapkanEksekutor(role: Role, dikirim: Record<string, unknown>) {
  if (role === 'ADMIN' && !dikirim.eksekutor) throw new Refusal(400, 'Pilih eksekutor: YANTEK atau NON-YANTEK.');
  const otomatis = role === 'TL_ULP' || role === 'TL_UP3' ? 'NON-YANTEK' : 'YANTEK';
  const eksekutor = role === 'ADMIN' ? dikirim.eksekutor : otomatis;
  return { eksekutor, pelaksana: (eksekutor === 'NON-YANTEK' && dikirim.pelaksana) || null };
}

/**
 * `EKSEKUTOR` leaves the choice optional for a new report; a correction must state it.
 */
const koreksiSchema = v.required(v.object(EKSEKUTOR), ['eksekutor']);

export const koreksiEksekutor = route(
  'PATCH /api/laporan-eksekutor/:keluarga/:id',
  { body: koreksiSchema },
  ({ params, body: { eksekutor, pelaksana: nama }, ...call }) => {
    const terbuka = bukaLaporan(call, params);
    const { keluarga, laporan } = terbuka;
    if (!keluarga.eksekutor) throw new Refusal(400, `Laporan ${keluarga.label} tidak mencatat eksekutor`);
    periksaPenyetuju(call.user, terbuka);
    if (call.user.role !== 'ADMIN' && laporan.createdBy === call.user.id) {
      throw new Refusal(403, 'Eksekutor laporan buatan Anda sendiri hanya bisa dikoreksi oleh TL lain atau admin.');
    }

    const tersimpan = (laporan.pelaksana ?? null) as string | null;
    // A name left out keeps the stored one; null or blanks clear it.
    const diminta = nama === undefined ? tersimpan : nama?.trim() || null;
    const pelaksana = eksekutor === 'YANTEK' ? null : diminta;
    // Returns before `catat`, so an unchanged report gets no history entry and no new version.
    if (eksekutor === laporan.eksekutor && pelaksana === tersimpan) return { berubah: false };

    // Built before the assignment below, while `laporan` still holds the old value.
    const note = `${String(laporan.eksekutor)} → ${eksekutor}${pelaksana ? ` (${pelaksana})` : ''}`;
    Object.assign(laporan, { eksekutor, pelaksana });
    catat(call, terbuka, { action: 'koreksi_eksekutor', note, via: 'mobile' });
    return { berubah: true };
  },
);
