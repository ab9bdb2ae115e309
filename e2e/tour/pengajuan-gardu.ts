/*
 * Visits the requests to add or update a substation, from both sides: the role that files them and
 * the role that decides on them. Requests are searched by kind and status, and their id goes
 * either into the query, which opens the form, or into the path, which opens the detail or the
 * decision.
 */
import type { PengajuanGardu, Ragam } from '../../server/features/pengajuan-gardu/pengajuan';
import { press } from '../support/steps';
import type { Scene, Stop, Visit } from '../support/tour/stop';

const tl = { role: 'TL_ULP' } as const;
const pemutus = { role: 'TL_UP3' } as const;

/**
 * Each kind of request has its own collection in the state, so the kind picks the collection and
 * the status the first match in it. Without a match, reading the id throws.
 */
const cari = ({ server }: Scene, ragam: Ragam, status: PengajuanGardu['status']) =>
  [...server.state.pengajuanGardu[ragam].values()].find((satu) => satu.ulp === 'Lawaro Kota' && satu.status === status)!
    .id;

/**
 * Takes the whole visit, so it can be given as the steps of a stop without a wrapper.
 */
const rekap = ({ page }: Visit) => page.getByRole('tab', { name: 'Rekap Data' }).tap();

export const stops: Stop[] = [
  { name: 'dasbor tambah', address: '/gardu/tambah', ...pemutus, long: true },
  { name: 'rekap update', address: '/gardu/update', ...tl, steps: rekap },
  { name: 'form baru', address: '/gardu/tambah/buat', ...tl, long: true },
  {
    name: 'form baru belum lengkap',
    address: '/gardu/tambah/buat',
    ...tl,
    // Sent without filling anything in, so the form has to answer with what it still lacks.
    steps: ({ page }) => press(page, 'Kirim untuk Verifikasi'),
  },
  {
    name: 'lanjutkan draf',
    address: (scene) => `/gardu/tambah?requestId=${cari(scene, 'create', 'DRAFT')}`,
    ...tl,
    long: true,
  },
  {
    name: 'revisi update',
    address: (scene) => `/gardu/update?requestId=${cari(scene, 'update', 'REJECT')}`,
    ...tl,
  },
  { name: 'pilih gardu', address: '/gardu/update/pilih', ...tl },
  {
    name: 'update gardu terdaftar',
    address: ({ server }) => {
      // Asks for a substation with evidence, so that the form opens with photos to show and not
      // with empty places.
      const berfoto = [...server.state.gardu.values()].find(
        ({ ulp, eviden }) => ulp === 'Lawaro Kota' && eviden.length > 0,
      )!;
      return `/gardu/update/pilih?gardu=${berfoto.id}`;
    },
    ...tl,
    long: true,
  },
  {
    name: 'detail ditolak',
    address: (scene) => `/gardu/tambah/${cari(scene, 'create', 'REJECT')}`,
    ...tl,
    long: true,
  },
  {
    name: 'detail update',
    address: (scene) => `/gardu/update/${cari(scene, 'update', 'PENDING')}`,
    ...tl,
  },
  { name: 'antrean persetujuan', address: '/gardu/persetujuan', ...pemutus },
  { name: 'bukan approver', address: '/gardu/persetujuan', ...tl },
  {
    name: 'putuskan update',
    // The same search as for the detail above, so both roles are shown the same pending update.
    address: (scene) => `/gardu/persetujuan/update/${cari(scene, 'update', 'PENDING')}`,
    ...pemutus,
    steps: ({ page }) => press(page, 'Tolak'),
  },
];
