import { ukurDariNilai } from '@/features/inspeksi-rutin/aturan/nilai-ukur';
import { GRUP_FOTO_ALAT, LABEL_FOTO_ALAT, rapikanAlat, type AmbangTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import { useAuth } from '@/shared/auth/store';
import type { Asal } from '@/shared/form/asal';
import { isNewPhoto, photosAt } from '@/shared/form/photos';
import type { FotoGroup } from '@/shared/foto-queue/jenis';
import { getFotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { bacaRekaman, BELUM_TERBACA, type HasilBaca } from '@/shared/laporan/baca-rekaman';
import { editLaporan } from '@/shared/laporan/edit';
import { fotoUntukKirim } from '@/shared/laporan/foto-form';
import {
  denganSemuaFoto,
  FotoGagalError,
  prepareLaporanFotoRefs,
  untukAntrean,
  type FotoRef,
} from '@/shared/laporan/foto-kirim';
import { snapshotBaru } from '@/shared/laporan/snapshot';
import { log } from '@/shared/monitoring/log';
import type { MutationInput } from '@/shared/mutation-queue/queue/enqueue';
import { gantiCreate, SudahBerangkatError, SudahDihapusError, type FotoTetap } from '@/shared/sync/ganti-create';
import { simpanBersama } from '@/shared/sync/simpan-bersama';

import { temuanApi } from './api';
import { muatTemuan } from './form/dari-rekaman';
import { gabungTemuan } from './form/gabung';
import {
  itemsKirim,
  mengukur,
  nilaiUkurTemuan,
  sidikTetap,
  sidikUkurIsian,
  titikIsian,
  type GarduIsian,
  type IsianTemuan,
} from './form/isian';
import type { TemuanRecord } from './rekaman';
import { snapshotUkurTemuan } from './tier';

/** A save that would lose something, because the finding has left the phone since its form was opened, or was thrown away. */
export class TemuanSudahTerkirimError extends Error {
  override readonly name = 'TemuanSudahTerkirimError';

  constructor(
    readonly judul: string,
    pesan: string,
  ) {
    super(pesan);
  }
}

const ANGKA_TERKIRIM = new TemuanSudahTerkirimError(
  'Angka ukur tidak tersimpan',
  'Temuan ini sudah terkirim ke server, jadi angka ukur & foto alat tidak bisa diubah dari HP lagi. Angka ukur yang sudah terkirim dikoreksi lewat web. Kembalikan isian Pengukuran bila hanya ingin menyimpan perubahan lain.',
);
const TEMPAT_TERKIRIM = new TemuanSudahTerkirimError(
  'Perubahan tidak tersimpan',
  'Temuan ini baru saja terkirim ke server, jadi unit dan fotonya tidak bisa diubah dari HP lagi. Tutup form ini, lalu edit lagi temuannya bila hanya ingin mengubah isian lain.',
);
const TERHAPUS = new TemuanSudahTerkirimError(
  'Perubahan tidak tersimpan',
  'Temuan ini sudah dihapus dari HP setelah form ini dibuka, jadi tidak ada lagi yang bisa diubah.',
);

const ALAT_GAGAL_DIPROSES = 'Foto alat ukur gagal diproses — ambil ulang fotonya.';
const ALAT_GAGAL_DISIMPAN =
  'Foto alat ukur gagal disimpan di HP — memori mungkin penuh. Kosongkan ruang penyimpanan lalu simpan lagi.';

/** Puts the failure of an instrument's photo into its own words. */
async function denganTeksAlat<Hasil>(pesan: string, kerja: Promise<Hasil>): Promise<Hasil> {
  try {
    return await kerja;
  } catch (failure) {
    const grupAlat: readonly string[] = Object.values(GRUP_FOTO_ALAT);
    if (failure instanceof FotoGagalError && grupAlat.includes(failure.foto.group)) {
      throw new Error(pesan, { cause: failure });
    }
    throw failure;
  }
}

type FotoBertempat = Pick<FotoRef, 'group' | 'index' | 'uri' | 'hash'>;

interface FotoTemuan {
  baru: FotoRef[];
  tetap: (FotoTetap & FotoBertempat)[];
}

/** The photos of all groups. Each has its position in its list as its index, also one that is in the queue already. */
async function prepareFotoRefs(isian: IsianTemuan, temuanId: string): Promise<FotoTemuan> {
  const alat = mengukur(isian) ? rapikanAlat(isian.ukur.alat) : [];
  const grup: { group: FotoGroup; label: string }[] = [
    { group: 'kondisi', label: 'Foto kondisi' },
    { group: 'eviden', label: 'Foto eviden' },
    ...alat.map((satu) => ({ group: GRUP_FOTO_ALAT[satu], label: LABEL_FOTO_ALAT[satu] })),
  ];
  const titik = titikIsian(isian) ?? undefined;
  const antrean = isian.dimuat ? await getFotoAntrean('temuan', temuanId) : [];
  const bertempat = grup.map((tujuan) => {
    const daftar = photosAt(isian, tujuan.group);
    const indeks = daftar.flatMap((foto, ke) => (isNewPhoto(foto) ? [ke] : []));
    return {
      baru: fotoUntukKirim(daftar, tujuan, indeks).map((foto) => ({
        ...foto,
        latitude: foto.latitude ?? titik?.latitude,
        longitude: foto.longitude ?? titik?.longitude,
      })),
      tetap: daftar.flatMap((foto, index) => {
        const row = antrean.find(({ id }) => id === foto.key);
        return row ? [{ id: row.id, group: row.group, index, uri: row.localPath, hash: row.hash }] : [];
      }),
    };
  });
  const baru = prepareLaporanFotoRefs(bertempat.flatMap((satu) => satu.baru));
  return {
    baru: await denganTeksAlat(ALAT_GAGAL_DIPROSES, baru),
    tetap: bertempat.flatMap((satu) => satu.tetap),
  };
}

const kosongkan = (teks: string) => teks.trim() || null;

/** What a new finding and an edit send alike. */
function kolomBersama(isian: IsianTemuan) {
  const { latitude, longitude } = titikIsian(isian) ?? { latitude: null, longitude: null };
  const klasifikasi = mengukur(isian) ? 'NON_VEGETASI' : isian.klasifikasi;
  return {
    tanggalTemuan: isian.tanggal,
    penyulang: kosongkan(isian.penyulang),
    zona: kosongkan(isian.zona),
    segmen: kosongkan(isian.segmen),
    latitude,
    longitude,
    ...(klasifikasi && { klasifikasi }),
  };
}

const ringkasGardu = ({ kodeGardu, alamat, latitude, longitude }: GarduIsian) => ({
  kodeGardu,
  alamat,
  latitude,
  longitude,
});

/** The create of a finding. It begins in the status OPEN, and is never submitted. */
function susunCreate(
  asal: Asal,
  isian: IsianTemuan,
  { ambangUkur, foto }: { ambangUkur: AmbangTier2; foto: readonly FotoBertempat[] },
): MutationInput {
  const { id } = asal;
  const { gardu, up3, ulp } = isian;
  const kepala = {
    up3: up3.trim(),
    ulp: ulp.trim(),
    deskripsi: kosongkan(isian.deskripsi),
    ...kolomBersama(isian),
    ...(isian.objek === 'GARDU' && gardu && { objek: 'GARDU', asetGarduId: gardu.id, kodeGardu: gardu.kodeGardu }),
  };
  const items = itemsKirim(isian.items);
  const pengukuran = mengukur(isian) ? ukurDariNilai(nilaiUkurTemuan(isian), ambangUkur) : null;
  const urut = [...foto].sort((a, b) => a.index - b.index);
  const alamat = (group: string) => urut.filter((satu) => satu.group === group).map(({ uri }) => uri);
  return {
    type: 'temuan.create',
    resourceType: 'temuan',
    resourceId: id,
    payload: {
      temuan: { id, ...kepala },
      items,
      ...(pengukuran && { pengukuran }),
      fotoRefs: foto.flatMap(({ group, index, hash }) => (hash ? [{ group, index, hash }] : [])),
    },
    optimisticSnapshot: snapshotBaru(
      asal,
      {
        objek: 'JARINGAN',
        ...kepala,
        // As the server sends it: with its point, the form of an edit stays locked to the substation.
        ...(isian.objek === 'GARDU' && gardu && { gardu: ringkasGardu(gardu) }),
        ...(pengukuran && snapshotUkurTemuan(pengukuran, ambangUkur, foto)),
        fotoUrls: alamat('kondisi'),
        fotoEvidenUrls: alamat('eviden'),
        items: items.map((item, urutan) => ({ id: `${id}:${urutan}`, temuan_id: id, urutan, ...item })),
      },
      'OPEN',
    ),
  };
}

interface Simpanan {
  isian: IsianTemuan;
  asal: Asal;
  ambangUkur: AmbangTier2;
}

async function createTemuanV2({ isian, asal, ambangUkur }: Simpanan): Promise<void> {
  const { baru } = await prepareFotoRefs(isian, asal.id);
  const simpan = denganSemuaFoto(baru, (refs) =>
    simpanBersama({
      mutation: susunCreate(asal, isian, { ambangUkur, foto: refs }),
      laporanType: 'temuan',
      fotos: refs.map(untukAntrean),
      userId: asal.userId,
      tandaTerima: { laporanId: asal.id, draftId: asal.draftId },
    }),
  );
  const { id: queueId } = await denganTeksAlat(ALAT_GAGAL_DISIMPAN, simpan);
  log.info('[temuan-v2] create enqueued', { queueId, temuanId: asal.id, foto: baru.length });
}

/**
 * The form of a finding that is only on this phone, as that has it now. Null when it has left, and once another user has signed in,
 * who may not see it.
 */
async function isianKini({ asal }: Simpanan): Promise<IsianTemuan | null> {
  const { id: temuanId, userId } = asal;
  if (userId && useAuth.getState().user?.id !== userId) return null;
  let terbaca: HasilBaca<TemuanRecord> = BELUM_TERBACA;
  const { signal } = new AbortController();
  const diHp = {
    kind: 'temuan',
    resourceId: temuanId,
    online: false,
    httpFetch: () => temuanApi.get(temuanId),
    signal,
  };
  await bacaRekaman(diHp, (hasil) => (terbaca = hasil));
  if (!terbaca.data) return null;
  const isian = await muatTemuan(terbaca.data, terbaca);
  return 'dimuat' in isian && isian.dimuat?.ubahSemua ? isian : null;
}

/** Writes a finding anew that the server doesn't have. Returns false, and stores nothing, when it has left meanwhile. */
async function replacePendingTemuanCreate(simpanan: Simpanan): Promise<boolean> {
  const { isian: diisi, asal, ambangUkur } = simpanan;
  const kini = await isianKini(simpanan);
  const isian = kini ? gabungTemuan(diisi, kini) : diisi;
  const { baru, tetap } = await prepareFotoRefs(isian, asal.id);
  const simpan = denganSemuaFoto(baru, (refs) =>
    gantiCreate({
      mutation: susunCreate(asal, isian, { ambangUkur, foto: [...refs, ...tetap] }),
      laporanType: 'temuan',
      fotos: refs.map(untukAntrean),
      fotoTetap: tetap,
      userId: asal.userId,
      draftId: asal.draftId,
    }),
  );
  try {
    await denganTeksAlat(ALAT_GAGAL_DISIMPAN, simpan);
  } catch (failure) {
    if (failure instanceof SudahBerangkatError) return false;
    if (failure instanceof SudahDihapusError) throw TERHAPUS;
    throw failure;
  }
  log.info('[temuan-v2] pending create diganti', { temuanId: asal.id });
  return true;
}

/** An edit carries neither units nor photos nor measurements. Rather than lose a change of them, nothing is stored. */
function pastikanBisaDiedit(isian: IsianTemuan): void {
  if (sidikUkurIsian(isian) !== isian.dimuat?.sidikUkur) throw ANGKA_TERKIRIM;
  if (sidikTetap(isian) !== isian.dimuat.sidikTetap) throw TEMPAT_TERKIRIM;
}

async function editTemuanV2({ isian, asal }: Simpanan, asli: TemuanRecord | undefined): Promise<void> {
  const deskripsi = isian.deskripsi.trim();
  const items = itemsKirim(isian.items);
  // Unchanged ones stay away: the server makes an item of a measurement by itself, and the form of a finding that has just left
  // doesn't know it.
  const itemLain = JSON.stringify(items) !== JSON.stringify(itemsKirim(isian.dimuat?.items ?? []));
  const changes = { ...(deskripsi && { deskripsi }), ...kolomBersama(isian) };
  const rincian = itemLain && { items };
  await editLaporan({
    modul: 'temuan',
    laporanId: asal.id,
    userId: asal.userId,
    draftId: asal.draftId,
    asli,
    changes,
    ...rincian,
    optimisticSnapshot: { ...changes, ...rincian },
  });
}

/** Stores the form: as a new finding, in the place of one that hasn't left the phone, or as an edit. Returns its id. */
export async function simpanTemuan(simpanan: Simpanan, asli?: TemuanRecord): Promise<string> {
  const { isian, asal } = simpanan;
  if (!isian.dimuat) await createTemuanV2(simpanan);
  else if (!isian.dimuat.ubahSemua) await editTemuanV2(simpanan, asli);
  else if (!(await replacePendingTemuanCreate(simpanan))) {
    pastikanBisaDiedit(isian);
    await editTemuanV2(simpanan, asli);
  }
  return asal.id;
}
