import { markRemovedByEdit } from '@/shared/foto-queue/queue/edit';
import { getSemuaFotoAntrean, type FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { withQueuedFotos } from '@/shared/foto-queue/queue/sisip';
import { FOTO_GAGAL_DISIMPAN } from '@/shared/laporan/foto-kirim';
import { log } from '@/shared/monitoring/log';
import { afterMutationStored, requireUserId } from '@/shared/mutation-queue/queue/enqueue';
import { getPatrolRows } from '@/shared/mutation-queue/queue/patroli';
import { removeMutations } from '@/shared/mutation-queue/queue/rekaman';
import { ACCEPTED } from '@/shared/mutation-queue/row';

import { itemTerpakai } from '../aturan/hasil';
import { catatanRapi, mutasiHasil, objekHasil } from '../aturan/mutasi';
import { pengukuranLokal } from '../aturan/nilai-ukur';
import { cariSesi, sesiBerhasil, ubahSesiHp, type SesiHp } from '../aturan/sesi';
import { MAKS_FOTO_ALAT, rapikanAlat, type AlatTier2, type SebagianAlat } from '../aturan/ukur';
import { sesiMilik } from '../data/sesi';
import type { HasilInspeksi } from '../rekaman';
import { hashSemuaFoto, JENIS_FOTO, tempatFoto, untukAntrean, type FotoHasilSiap, type FotoSiap } from './foto';
import { bacaKoreksiDitolak, lanjutkanKoreksi, type KoreksiDitolak, type Pengganti } from './koreksi-ditolak';
import { evidenDisimpan, fotoUkurDisimpan, fotoUkurGugur, fotoUtuh, type FotoDisimpan } from './koreksi-foto';
import { dihapusDiHp, koreksiKini } from './koreksi-kini';
import { muatanKoreksi, type FotoKoreksi, type KoreksiHasil } from './koreksi-muatan';
import { simpanIsian, type PemilikIsian, type Tindakan } from './simpan';
import { tanyaUntukUlang } from './ulangi';
import { hasilDitolak, ulangiHasil, type HasilUtuh } from './ulangi-hasil';

const FOTO_UKUR_GAGAL_DISIMPAN =
  'Foto alat ukur gagal disimpan di HP — memori mungkin penuh. Kosongkan ruang penyimpanan lalu simpan lagi.';
const SUDAH_DIHAPUS = 'Hasil ini sudah dihapus setelah form ini dibuka, jadi koreksinya tidak bisa disimpan.';

const TANPA_TIANG = { tiangId: null, kodeTiang: null, jarakTiangM: null };

function susunFoto(
  isian: KoreksiHasil,
  siap: FotoHasilSiap,
  lama: HasilInspeksi | undefined,
  antrean: readonly FotoAntrean[],
): FotoKoreksi {
  const { evidenUrls, evidenBaruUris, fotoUkurUrls, dilihat } = isian;
  const eviden = evidenUrls || evidenBaruUris.length > 0 ? evidenDisimpan(antrean, evidenUrls ?? []) : null;
  const ukur: SebagianAlat<FotoDisimpan> = {};
  const fotoUkur = { ...siap.ukur };
  for (const alat of rapikanAlat(Object.keys(fotoUkurUrls ?? {}))) {
    const diForm = { dilihat: dilihat?.fotoUkurUrls?.[alat], disimpan: fotoUkurUrls![alat]! };
    const disimpan = fotoUkurDisimpan(antrean, alat, diForm, lama);
    ukur[alat] = disimpan;
    fotoUkur[alat] = [...disimpan.ulang, ...(fotoUkur[alat] ?? [])];
  }
  const kirim = { ...siap, eviden: [...(eviden?.ulang ?? []), ...siap.eviden], ukur: fotoUkur };
  return { eviden, ukur: fotoUkurUrls ? ukur : null, kirim };
}

/** The instruments' part of the phone's corrected result. */
function koreksiUkurLokal(
  lama: HasilInspeksi,
  isian: KoreksiHasil,
  { ukur, kirim }: FotoKoreksi,
): Pick<HasilInspeksi, 'pengukuran' | 'fotoUkurUris'> {
  const { pengukuran, ambang, fotoUkurUrls, fotoUkurBaru = {} } = isian;
  const disentuh = pengukuran !== undefined || fotoUkurUrls !== undefined || Object.keys(fotoUkurBaru).length > 0;
  if (!disentuh) return {};
  const entri =
    pengukuran && ambang ? pengukuranLokal(pengukuran, ambang) : pengukuran === null ? null : lama.pengukuran;
  const alamat = (alat: AlatTier2) =>
    ukur?.[alat]?.alamat ?? lama.pengukuran?.find((satu) => satu.alat === alat)?.fotoUrls ?? [];
  const uris: SebagianAlat<readonly string[]> = { ...lama.fotoUkurUris };
  for (const alat of rapikanAlat(Object.keys(kirim.ukur))) {
    const dikirim = kirim.ukur[alat]!.map(({ uri }) => uri);
    // Those that go once more are in the list already, and now have another copy.
    uris[alat] = [...(uris[alat] ?? []).filter((uri) => !dikirim.includes(uri)), ...dikirim];
  }
  return {
    pengukuran: entri?.map((satu) => ({ ...satu, fotoUrls: alamat(satu.alat) })) ?? null,
    fotoUkurUris: uris,
  };
}

/** The phone's copy after the correction. Its id, its place and its findings never change here. */
function terapkan(lama: HasilInspeksi, isian: KoreksiHasil, foto: FotoKoreksi): HasilInspeksi {
  const { segmen, lokasi, fotoBaru, gardu } = isian;
  const pindah = segmen.segmen !== lama.segmen || (segmen.zona ?? '') !== (lama.zona ?? '');
  const tiang = isian.tiang === null ? TANPA_TIANG : (isian.tiang ?? (pindah && { tiangId: null, kodeTiang: null }));
  const kondisi = isian.kondisi ?? lama.kondisi;
  return {
    ...lama,
    penyulang: segmen.penyulangKey || segmen.penyulang || null,
    zona: segmen.zona,
    segmen: segmen.segmen,
    segmenTerdaftar: segmen.terdaftar ?? true,
    ...tiang,
    catatan: catatanRapi(isian.catatan),
    kondisi,
    items: itemTerpakai(kondisi, isian.items ?? lama.items),
    ...(gardu !== undefined && objekHasil(gardu)),
    ...lokasi,
    ...(fotoBaru && { fotoUri: foto.kirim.utama!.uri, fotoUrl: null, diambilAt: fotoBaru.diambilAt }),
    ...(foto.eviden && { evidenUris: [...foto.eviden.alamat, ...foto.kirim.eviden.map(({ uri }) => uri)] }),
    ...koreksiUkurLokal(lama, isian, foto),
  };
}

/** The corrected result with the photos that go with it, when all of them go. */
function hasilUtuh(
  lama: HasilInspeksi,
  isian: KoreksiHasil,
  { siap, antrean }: { siap: FotoHasilSiap; antrean: readonly FotoAntrean[] },
): HasilUtuh {
  const hasil = terapkan(lama, isian, { eviden: null, ukur: null, kirim: siap });
  const foto = fotoUtuh(antrean, siap, { ...hasil, evidenUrls: isian.evidenUrls });
  const uris = (daftar: readonly FotoSiap[]) => daftar.map(({ uri }) => uri);
  return {
    foto,
    hasil: {
      ...hasil,
      fotoUri: foto.utama?.uri ?? null,
      evidenUris: uris(foto.eviden),
      fotoUkurUris: Object.fromEntries(Object.entries(foto.ukur).map(([alat, daftar]) => [alat, uris(daftar)])),
    },
  };
}

/** Queues a correction in the place of the refused ones that are in it. */
function simpanKoreksi(
  sesiHp: SesiHp,
  digantikan: KoreksiDitolak,
  { isian, siap, lama, antrean }: Pengganti,
): Tindakan<null> {
  const { sesiId, hasilId } = isian;
  const foto = susunFoto(isian, siap, lama, antrean);
  return {
    membuang: digantikan.ids.length > 0,
    fotos: untukAntrean(hasilId, tempatFoto(foto.kirim), isian.lokasi).map((satu) => ({ ...satu, barisSendiri: true })),
    pesanFoto: ({ group }) => (group === 'termal' || group === 'pd' ? FOTO_UKUR_GAGAL_DISIMPAN : FOTO_GAGAL_DISIMPAN),
    async tulis({ tx, antre, fotos }) {
      await removeMutations(tx, digantikan.ids);
      const mutationId = await antre({
        ...mutasiHasil('inspeksi_rutin.hasil_koreksi', hasilId, muatanKoreksi(isian, foto)),
        seen: isian.dilihat && { sesiId, ...isian.dilihat },
      });
      const digantikanFoto = [foto.eviden, ...Object.values(foto.ukur ?? {})].flatMap((grup) => grup?.digantikan ?? []);
      const gugur = isian.pengukuran === undefined ? [] : fotoUkurGugur(antrean, isian.pengukuran);
      const ids = [...digantikanFoto, ...gugur];
      const kecuali = fotos.map(({ row }) => row.id);
      await markRemovedByEdit(tx, { laporanId: hasilId, mutationId, ids, kecuali });
      const sesi = ubahSesiHp(sesiHp, sesiId, (satu) => ({
        ...satu,
        hasil: satu.hasil.map((hasil) =>
          hasil.id === hasilId ? withQueuedFotos(terapkan(hasil, isian, foto), fotos) : hasil,
        ),
      }));
      return { sesi, hasil: null };
    },
  };
}

/** Corrects a recorded result, also one of a session that this phone doesn't hold. */
export async function koreksiHasil(
  diisi: KoreksiHasil,
  { userId = requireUserId(), draftId }: PemilikIsian = {},
): Promise<void> {
  const { hasilId, fotoBaru, fotoUkurBaru = {} } = diisi;
  const foto = await hashSemuaFoto({
    utama: fotoBaru?.uri ?? null,
    eviden: diisi.evidenBaruUris,
    ukur: Object.fromEntries(
      rapikanAlat(Object.keys(fotoUkurBaru)).map((alat) => [alat, fotoUkurBaru[alat]!.slice(0, MAKS_FOTO_ALAT)]),
    ),
  });
  // While the form was open, a retry may have given the result a late entry of its own.
  const sesiId = sesiBerhasil(await sesiMilik(userId), hasilId)?.id ?? diisi.sesiId;
  const ditolak = hasilDitolak(await getPatrolRows(userId, [hasilId])) !== null;
  const jawaban = ditolak ? await tanyaUntukUlang(sesiId) : null;
  const diulang = await simpanIsian<string | null>(userId, async (sesiHp) => {
    const sesi = cariSesi(sesiHp, sesiId);
    const lama = sesi?.hasil.find(({ id }) => id === hasilId);
    // Also the photos of a refused result: they go with it when it is retried.
    const antrean = await getSemuaFotoAntrean(JENIS_FOTO, hasilId);
    const baris = await getPatrolRows(userId, [hasilId]);
    if (sesi && !lama && dihapusDiHp(diisi, baris)) throw new Error(SUDAH_DIHAPUS);
    const isian = koreksiKini({ ...diisi, sesiId }, lama, antrean);
    if (lama && hasilDitolak(baris)) {
      const utuh = hasilUtuh(lama, isian, { siap: foto, antrean });
      return { ...ulangiHasil({ userId, sesiHp, sesiId, jawaban }, utuh), draftId };
    }
    const digantikan = await bacaKoreksiDitolak(userId, hasilId);
    // Nobody else can have corrected a result that hasn't left the phone, so its session needn't be read for that.
    const diServer = baris.every((satu) => satu.type !== 'inspeksi_rutin.hasil' || satu.status === ACCEPTED);
    const pengganti = { isian: diServer ? isian : { ...isian, dilihat: undefined }, siap: foto, lama, antrean };
    return { ...simpanKoreksi(sesiHp, digantikan, lanjutkanKoreksi(digantikan, pengganti)), draftId };
  });
  if (diulang) await afterMutationStored(diulang);
  log.info('[inspeksi-rutin] hasil dikoreksi', { hasilId });
}
