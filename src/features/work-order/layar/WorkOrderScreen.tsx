import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import { lazy, Suspense, useDeferredValue, useMemo, useState } from 'react';

import { CreateFAB } from '@/components/daftar/CreateFAB';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import type { Segar } from '@/components/daftar/segar';
import { PetaDimuat, PetaTakTermuat } from '@/components/lokasi/KeadaanPeta';
import { useAuth } from '@/shared/auth/store';
import { useModeDaftar } from '@/shared/dashboard/use-mode';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { DiamSaatIstirahat } from '@/shared/ui/istirahat';
import { useTahanSaatBergeser } from '@/shared/ui/SisaKetukan';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { useTombolKembali } from '@/shared/ui/use-tombol-kembali';
import { alihDiSet } from '@/shared/util/alih';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { BatalWoMassalSheet } from '../bagian/BatalWoMassalSheet';
import { BuatWorkOrderSheet } from '../bagian/BuatWorkOrderSheet';
import { BilahPilih } from '../bagian/kotak/BilahPilih';
import { DaftarTugas, type PilihBanyak } from '../bagian/kotak/DaftarTugas';
import { KepalaKotak, type TampilanKotak } from '../bagian/kotak/KepalaKotak';
import { SaringanSheet } from '../bagian/kotak/SaringanSheet';
import { LayarTanpaAkses } from '../bagian/LayarTanpaAkses';
import { useWoDitolak } from '../data/ditolak';
import { useHitungJarak, usePosisiTugas } from '../data/jarak';
import { useKotakTugasSaya, type KotakTugasSaya } from '../data/kotak-tugas';
import { useUnduhTugas } from '../data/unduh';
import { ROLE_PEMBUAT_PENUGASAN } from '../jenis';
import { bisaBatalWoMassal, bisaBuatWoMassal, bisaDipilihMassal } from '../massal';
import { chipUntukPeran, kelompokBawaan, kelompokTampil, kelompokTugasHp, type KelompokTugas } from '../tugas/aturan';
import { kunciItemTugas, type ItemTugas } from '../tugas/item';
import {
  alihDimensi,
  denganDitolak,
  SARINGAN_KOSONG,
  saringTugas,
  urutkanMenurutJarak,
  type SaringanTugas,
} from '../tugas/saringan';

/** The map is large, and many never open it. */
const PetaTugas = lazy(() =>
  import('../bagian/PetaTugas').then(
    (bagian) => ({ default: bagian.PetaTugas }),
    () => ({ default: PetaTakTermuat }),
  ),
);

const RUANG_BILAH = 190;
const RUANG_TOMBOL = 120;
const RUANG_BIASA = 40;

/** The task box: what the user has to do, or for a supervisor what is being done. */
export function WorkOrderScreen() {
  const kotak = useKotakTugasSaya({ pemantau: true });
  if (kotak.aktif) {
    return (
      <DiamSaatIstirahat>
        <IsiKotak kotak={kotak} />
      </DiamSaatIstirahat>
    );
  }
  return (
    <LayarTanpaAkses
      layar="Work Order"
      kembaliKe="/"
      Icon={ClipboardList}
      pesan="Role Anda belum memiliki akses ke daftar Work Order."
    />
  );
}

/** The refused work orders, which only those who give work out see in the box. A refresh reads both. */
function useDitolakDanSegar(kotak: KotakTugasSaya, penugas: boolean): { ditolak: readonly ItemTugas[]; segar: Segar } {
  const { ditolak, muatUlang } = useWoDitolak(penugas);
  const { sibuk, mulai } = useSatuPerSatu(async () => {
    await Promise.all([kotak.muatUlang(), penugas && muatUlang()]);
  });
  const segarkan = useFungsiStabil(() => void mulai());
  const segar = useMemo(() => ({ berjalan: sibuk, mulai: segarkan }), [sibuk, segarkan]);
  return { ditolak, segar };
}

/** The tasks by group, with the filters that each group keeps. */
function useTugasPerKelompok(kotak: KotakTugasSaya, ditolak: readonly ItemTugas[]) {
  const role = useAuth(({ user }) => user?.role);
  const [dipilih, pilihKelompok] = useState<KelompokTugas | null>(null);
  const [semuaSaringan, setSemuaSaringan] = useState({ GARDU: SARINGAN_KOSONG, JARINGAN: SARINGAN_KOSONG });

  const perKelompok = useMemo(() => {
    const isi: Record<KelompokTugas, ItemTugas[]> = { GARDU: [], JARINGAN: [] };
    for (const item of denganDitolak(kotak.items, ditolak)) isi[kelompokTugasHp(item)].push(item);
    return isi;
  }, [kotak.items, ditolak]);
  const jumlah = { GARDU: perKelompok.GARDU.length, JARINGAN: perKelompok.JARINGAN.length };
  const semuaKelompok = kelompokTampil(role, kotak.pemantau, jumlah);
  const kelompok = dipilih && semuaKelompok.includes(dipilih) ? dipilih : kelompokBawaan(semuaKelompok, jumlah);
  const tugas = perKelompok[kelompok];
  const saringan = semuaSaringan[kelompok];

  // The controls show each tap and letter at once, and the list follows when there is time.
  const masukan = useDeferredValue(useMemo(() => ({ tugas, saringan }), [tugas, saringan]));
  const hasil = useMemo(() => saringTugas(masukan.tugas, masukan.saringan), [masukan]);
  return {
    kelompok,
    semuaKelompok,
    jumlah,
    pilihKelompok,
    tugas,
    saringan,
    hasil,
    saringanHasil: masukan.saringan,
    chip: chipUntukPeran(kelompok, role, kotak.pemantau),
    // Until the tasks are there, nobody knows which group will show first: what is typed meanwhile holds for both.
    ubahSaringan: (baru: SaringanTugas) =>
      setSemuaSaringan((lama) =>
        jumlah.GARDU + jumlah.JARINGAN === 0 ? { GARDU: baru, JARINGAN: baru } : { ...lama, [kelompok]: baru },
      ),
  };
}

/** Which tasks are chosen, by their keys. */
function usePilihBanyak(): PilihBanyak & { ubah: (kunci: ReadonlySet<string> | null) => void } {
  const [kunci, ubah] = useState<ReadonlySet<string> | null>(null);
  const aksi = useMemo(
    () => ({
      ubah,
      alih: (satu: string) => ubah((lama) => alihDiSet(lama ?? new Set(), satu)),
      mulai: (satu: string) => ubah(new Set([satu])),
    }),
    [],
  );
  return useMemo(() => ({ kunci, ...aksi }), [kunci, aksi]);
}

const KOSONG: readonly ItemTugas[] = [];

function IsiKotak({ kotak }: { kotak: KotakTugasSaya }) {
  const role = useAuth(({ user }) => user?.role);
  const penugas = !!role && ROLE_PEMBUAT_PENUGASAN.includes(role);
  const { ditolak, segar } = useDitolakDanSegar(kotak, penugas);
  // Alone, the refused work orders would pass for all that is in the box.
  const isi = useTugasPerKelompok(kotak, kotak.diketahui ? ditolak : KOSONG);
  const { kelompok, tugas, saringan, hasil, ubahSaringan } = isi;
  const [tampilan, setTampilan] = useState<TampilanKotak>('daftar');
  const [mode, setMode] = useModeDaftar();
  const [filterBuka, setFilterBuka] = useState(false);
  const pilih = usePilihBanyak();
  const memilih = pilih.kunci !== null;
  // A list that is arranged anew while somebody ticks tasks puts another one under the finger.
  const posisi = usePosisiTugas({ aktif: !memilih });
  const hitungJarak = useHitungJarak(posisi);
  const unduh = useUnduhTugas(kotak.items, role);
  const tampil = useMemo(() => urutkanMenurutJarak(hasil.daftar, posisi), [hasil.daftar, posisi]);
  const urutan = useMemo(() => tampil.map(kunciItemTugas).join(), [tampil]);
  useTahanSaatBergeser(memilih, urutan, isi.saringanHasil);
  const pilihUlp = useFungsiStabil((ulp: string) => ubahSaringan(alihDimensi(saringan, 'ulp', ulp)));

  useTombolKembali(memilih, () => pilih.ubah(null));
  const berTombol = penugas && kelompok === 'GARDU' && !memilih;
  return (
    <LayarKaca
      header={
        <KepalaKotak
          {...isi}
          tampilan={tampilan}
          mode={mode}
          unduh={unduh}
          segar={segar}
          onKelompok={isi.pilihKelompok}
          onSaringan={ubahSaringan}
          onTampilan={setTampilan}
          onMode={setMode}
          onFilter={() => setFilterBuka(true)}
          onPilih={penugas && !memilih ? () => pilih.ubah(new Set()) : undefined}
        />
      }
    >
      <StatusBarTema />
      {tampilan === 'peta' ? (
        <JarakKaca>
          <Suspense fallback={<PetaDimuat />}>
            {/* In the box's own order, so that a step of the user doesn't build the map's markers anew. */}
            <PetaTugas
              tugas={hasil.daftar}
              role={role}
              pemantau={kotak.pemantau}
              userLat={posisi?.latitude ?? null}
              userLng={posisi?.longitude ?? null}
            />
          </Suspense>
        </JarakKaca>
      ) : (
        <DaftarTugas
          kotak={kotak}
          tugas={tugas}
          tampil={tampil}
          saringan={saringan}
          kelompok={kelompok}
          mode={mode}
          hitungJarak={hitungJarak}
          segar={segar}
          tersimpan={unduh.tersimpan}
          pilih={penugas ? pilih : undefined}
          onPilihUlp={pilihUlp}
          ruangBawah={memilih ? RUANG_BILAH : berTombol ? RUANG_TOMBOL : RUANG_BIASA}
        />
      )}
      {berTombol && <CreateFAB moduleKey="wo-gardu" boleh label="Buat WO" href="/work-order/buat" />}
      <AksiMassal daftar={memilih ? tampil : KOSONG} pilih={pilih} aktif={memilih} />
      <SaringanSheet
        visible={filterBuka}
        onClose={() => setFilterBuka(false)}
        onUbah={ubahSaringan}
        kelompok={kelompok}
        saringan={saringan}
        hasil={hasil}
        chip={isi.chip}
      />
    </LayarKaca>
  );
}

interface AksiMassalProps {
  /** The tasks that are listed now: what a filter hides is left alone. */
  daftar: readonly ItemTugas[];
  pilih: ReturnType<typeof usePilihBanyak>;
  aktif: boolean;
}

/** The bar of the chosen tasks, and the sheets that it opens. */
function AksiMassal({ daftar, pilih, aktif }: AksiMassalProps) {
  // A sheet keeps its tasks while it slides away, although nothing is chosen any more.
  const [lembar, setLembar] = useState<{
    jenis: 'buat' | 'batal' | null;
    buat: readonly ItemTugas[];
    batal: readonly ItemTugas[];
  }>({
    jenis: null,
    buat: KOSONG,
    batal: KOSONG,
  });
  const tutup = () => setLembar((lama) => ({ ...lama, jenis: null }));
  const bisa = daftar.filter(bisaDipilihMassal);
  const terpilih = bisa.filter((item) => pilih.kunci?.has(kunciItemTugas(item)));
  const buat = terpilih.filter(bisaBuatWoMassal);
  const batal = terpilih.filter(bisaBatalWoMassal);
  /** What failed stays chosen for another try. */
  const selesai = (gagal: readonly ItemTugas[]) =>
    pilih.ubah(gagal.length > 0 ? new Set(gagal.map(kunciItemTugas)) : null);
  return (
    <>
      {aktif && (
        <BilahPilih
          terpilih={terpilih.length}
          bisaDipilih={bisa.length}
          bisaDibuat={buat.length}
          bisaDibatalkan={batal.length}
          onSemua={() => pilih.ubah(new Set(terpilih.length === bisa.length ? [] : bisa.map(kunciItemTugas)))}
          onBuat={() => setLembar((lama) => ({ ...lama, jenis: 'buat', buat }))}
          onBatal={() => setLembar((lama) => ({ ...lama, jenis: 'batal', batal }))}
          onTutup={() => pilih.ubah(null)}
        />
      )}
      <BuatWorkOrderSheet
        visible={lembar.jenis === 'buat'}
        daftar={lembar.buat}
        onClose={tutup}
        onSelesai={(teks, { sudahDiberiTahu, idGagal }) => {
          tutup();
          selesai(lembar.buat.filter(({ id }) => idGagal.includes(id)));
          if (!sudahDiberiTahu) showDialog('Work Order dibuat', `${teks} — sudah dikirim ke tim penerima.`);
        }}
      />
      <BatalWoMassalSheet
        visible={lembar.jenis === 'batal'}
        daftar={lembar.batal}
        onClose={tutup}
        onSelesai={(gagal) => {
          selesai(gagal);
          if (gagal.length > 0) setLembar((lama) => ({ ...lama, batal: gagal }));
        }}
      />
    </>
  );
}
