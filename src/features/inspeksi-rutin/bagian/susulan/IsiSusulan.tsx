import Plus from 'lucide-react-native/icons/plus';
import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';

import { JARAK, TEPI } from '@/components/daftar/ukuran';
import { ActionBar } from '@/components/detail/ActionBar';
import { DatePicker } from '@/components/form/DatePicker';
import { useAsetJtmLines } from '@/features/aset-jtm/data/lines';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { kabarkanGagal } from '@/shared/ui/jalankan-aksi';
import { Kartu } from '@/shared/ui/Kartu';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';
import { useSesudahTransisi } from '@/shared/ui/use-sesudah-transisi';
import { formatTanggalLengkap, toInstant } from '@/shared/util/wita';

import { alamatFormSusulan } from '../../alamat';
import { batasTanggalSusulan, tanyaGantiTujuan, type AkunWilayah } from '../../aturan/susulan';
import type { TujuanSesi } from '../../aturan/tujuan';
import { tujuanTerencana } from '../../aturan/tujuan-terencana';
import { useSusulanDraft, type DrafSusulan } from '../../data/draf-susulan';
import type { HasilInspeksi } from '../../rekaman';
import { DaftarPerSegmen } from '../hasil/DaftarPerSegmen';
import { LembarDetailHasil } from '../hasil/LembarDetailHasil';
import { PetaSesi } from '../peta/PetaSesi';
import { PilihTujuanSesi } from '../tujuan/PilihTujuanSesi';

const TINGGI_PETA = 200;
/** On a lower screen the list would have no room below the map, and all of it scrolls. */
const LAYAR_TINGGI = 860;

export interface PeriksaSusulan {
  /** What is wrong with the day, and with the results' area. */
  tanggal: string | null;
  wilayah: string | null;
}

interface IsiSusulanProps {
  draft: DrafSusulan;
  /** See `akunSusulan`. */
  akun: AkunWilayah;
  /** In WITA. */
  hariIni: string;
  periksa: PeriksaSusulan;
  /** The area is known, so that results can be recorded. */
  berwilayah: boolean;
}

const ubahDraf = (isi: Partial<DrafSusulan>) =>
  useSusulanDraft
    .getState()
    .ubah((lama) => ({ ...lama, ...isi }))
    .catch((failure: unknown) => kabarkanGagal('Draf gagal disimpan', failure));

/** A past patrol that is being put together: its day, where it went, and its results. */
export function IsiSusulan({ draft, akun, hariIni, periksa, berwilayah }: IsiSusulanProps) {
  const { hasil } = draft;
  const [dipilih, setDipilih] = useState<string | null>(null);
  const buka = useBukaSekali();
  const tetap = useWindowDimensions().height >= LAYAR_TINGGI;
  const bukaForm = (ubah?: string) => buka(alamatFormSusulan(ubah));
  const atas = (
    <View style={gaya.atas}>
      <KartuPatroli draft={draft} akun={akun} hariIni={hariIni} galatTanggal={periksa.tanggal} />
      {periksa.wilayah ? <KotakPesan nada="pending" pesan={periksa.wilayah} /> : null}
      <PetaSusulan draft={draft} onHasilPress={({ id }) => setDipilih(id)} />
    </View>
  );
  return (
    <View style={gaya.layar}>
      {tetap && atas}
      {/* The pickers' sheets belong to it too: by default it would take the first tap beside their search fields. */}
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={gaya.gulir}>
        {!tetap && atas}
        <View style={gaya.daftar}>
          <DaftarPerSegmen hasil={hasil} onBuka={({ id }) => setDipilih(id)} />
        </View>
      </ScrollView>
      <ActionBar
        sibuk={false}
        butir={[
          {
            label: berwilayah ? 'Tambah hasil' : 'Pilih ULP dulu',
            Icon: Plus,
            variant: berwilayah ? 'primary' : 'secondary',
            disabled: !berwilayah,
            onPress: () => bukaForm(),
          },
        ]}
      />
      <LembarDetailHasil
        hasil={hasil.find(({ id }) => id === dipilih) ?? null}
        onClose={() => setDipilih(null)}
        onKoreksi={({ id }) => bukaForm(id)}
        onHapus={konfirmasiHapus}
      />
    </View>
  );
}

function konfirmasiHapus({ id, segmen }: HasilInspeksi): void {
  const hapus = () =>
    useSusulanDraft
      .getState()
      .hapusHasil(id)
      .catch((failure: unknown) => kabarkanGagal('Gagal menghapus', failure));
  showDialog('Hapus hasil?', `Hasil di segmen ${segmen} dihapus dari draf susulan.`, [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Hapus', kind: 'destructive', onPress: () => void hapus() },
  ]);
}

interface KartuPatroliProps extends Pick<IsiSusulanProps, 'draft' | 'akun' | 'hariIni'> {
  galatTanggal: string | null;
}

/** When the patrol was, and where. */
function KartuPatroli({ draft, akun, hariIni, galatTanggal }: KartuPatroliProps) {
  const { min, max } = batasTanggalSusulan(hariIni);
  const {
    tanggalInspeksi,
    up3 = null,
    ulp = null,
    penyulangTujuan = null,
    zonaTujuan = null,
    segmenTujuan = null,
  } = draft;

  function ubahPilihan(pilihan: TujuanSesi): void {
    const terapkan = () => void ubahDraf({ up3: pilihan.up3, ulp: pilihan.ulp, ...tujuanTerencana(pilihan) });
    const tanya = tanyaGantiTujuan(draft, pilihan);
    if (!tanya) return terapkan();
    showDialog(tanya.judul, tanya.pesan, [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Tetap ganti', onPress: terapkan },
    ]);
  }
  return (
    <Kartu style={gaya.kartu}>
      <View style={gaya.tanggal}>
        <Text variant="label">
          Tanggal patroli<Text warna="bahaya"> *</Text>
        </Text>
        <DatePicker
          value={tanggalInspeksi}
          placeholder="Pilih tanggal patroli"
          minDate={toInstant(`${min}T12:00`)}
          maxDate={toInstant(`${max}T12:00`)}
          onChange={(tanggal) => void ubahDraf({ tanggalInspeksi: tanggal })}
        />
        {galatTanggal ? (
          <Text variant="label" warna="bahaya" role="alert">
            {galatTanggal}
          </Text>
        ) : null}
      </View>
      <PilihTujuanSesi
        akun={akun}
        nilai={{ up3, ulp, penyulang: penyulangTujuan, zona: zonaTujuan, segmen: segmenTujuan }}
        onChange={ubahPilihan}
      />
      <Text variant="keterangan">
        {`Titik hasil = koordinat tiang, atau titik dari foto/peta — bukan GPS, tidak dihitung bukti hadir dan tidak berpoin. Paling lama ${formatTanggalLengkap(min)}.`}
      </Text>
    </Kartu>
  );
}

interface PetaSusulanProps {
  draft: DrafSusulan;
  onHasilPress: (hasil: HasilInspeksi) => void;
}

function PetaSusulan({ draft, onHasilPress }: PetaSusulanProps) {
  const { hasil, ulp, penyulangTujuan, zonaTujuan, segmenTujuan } = draft;
  const { lines } = useAsetJtmLines({ hemat: true, ulp });
  const sudahMasuk = useSesudahTransisi();
  return (
    <View style={gaya.peta}>
      {sudahMasuk && (
        <PetaSesi
          hasil={hasil}
          lines={lines}
          ulp={ulp}
          penyulangTujuan={penyulangTujuan}
          zonaTujuan={zonaTujuan}
          segmenTujuan={segmenTujuan}
          tinggi={TINGGI_PETA}
          onHasilPress={onHasilPress}
        />
      )}
    </View>
  );
}

const gaya = StyleSheet.create({
  layar: { flex: 1 },
  atas: { gap: JARAK, paddingHorizontal: TEPI, paddingTop: spacing.sm },
  kartu: { gap: spacing.lg, padding: spacing.lg },
  tanggal: { gap: spacing.sm },
  peta: { height: TINGGI_PETA, overflow: 'hidden', borderRadius: radius.lg },
  gulir: { flexGrow: 1, paddingBottom: spacing.xl },
  daftar: { flexGrow: 1, paddingHorizontal: TEPI, paddingTop: JARAK },
});
