import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import { useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { KotakCari } from '@/components/form/KotakCari';
import type { TempatTujuan } from '@/features/inspeksi-rutin/aturan/tujuan';
import { PilihPenyulangZonaSegmen } from '@/features/inspeksi-rutin/bagian/tujuan/PilihPenyulangZonaSegmen';
import { buatGaya } from '@/shared/ui/gaya';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';

import { labelEntri, MAKS_ENTRI_SARING, SARING_JARINGAN_KOSONG, saringAktif, type EntriSaring } from './aturan';
import { cariTujuanJaringan, type TujuanJaringan } from './cari';
import { bisaTambah, gantiEntri, hapusEntri, mulaiIsian, pilihTujuan, tambahEntri, type IsianSaring } from './isian';
import { useSaringJaringanFokus } from './toko';

const TINGGI_LEMBAR = 0.66;

const NAMA_TINGKAT = { penyulang: 'Penyulang', zona: 'Zona', segmen: 'Segmen' } as const;

interface IsiSaringJaringanProps {
  /** What may be chosen. */
  sumber: readonly TempatTujuan[];
  /** More may still come. */
  memuat: boolean;
  onTutup: () => void;
}

/** The content of the filter's sheet. What isn't applied is forgotten when the sheet closes. */
export function IsiSaringJaringan({ sumber, memuat, onTutup }: IsiSaringJaringanProps) {
  const { nilai, terapkan } = useSaringJaringanFokus();
  const [isian, setIsian] = useState(() => mulaiIsian(nilai));
  const [teks, setTeks] = useState('');
  const [penuh, setPenuh] = useState(false);
  const { height } = useWindowDimensions();

  function cari(diketik: string): void {
    setTeks(diketik);
    setPenuh(false);
  }
  function pilih(tujuan: EntriSaring): void {
    const baru = pilihTujuan(isian, tujuan);
    if (!baru) return setPenuh(true);
    setIsian(baru);
    cari('');
  }
  function pakai(diminta: typeof nilai): void {
    terapkan(diminta);
    onTutup();
  }

  return (
    <SheetScrollView
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[gaya.kolom, { minHeight: Math.round(height * TINGGI_LEMBAR) }]}
    >
      <KepalaLembar
        judul="Filter penyulang"
        keterangan="Menyaring daftar, titik peta, dan angka di kartu atas. Pilih satu atau beberapa penyulang (mis. jalur double feeder); zona dan segmen opsional per penyulang."
        style={gaya.kepala}
      />
      <KotakCari
        value={teks}
        onChangeText={cari}
        placeholder="Cari penyulang, zona, atau segmen"
        autoCapitalize="characters"
      />
      {teks.trim() ? (
        <HasilCari sumber={sumber} teks={teks} penuh={penuh} onPilih={pilih} />
      ) : (
        <DaftarEntri sumber={sumber} isian={isian} onUbah={setIsian} />
      )}
      {!memuat && sumber.length === 0 && (
        <KotakPesan pesan="Data penyulang belum ada di HP ini. Buka Mode Fokus sekali saat ada sinyal supaya pilihan tersedia." />
      )}
      <View style={gaya.jarak} />
      <View style={gaya.kaki}>
        <Tombol
          rupa="garis"
          nada="netral"
          label="Hapus filter"
          disabled={!saringAktif(nilai) && isian.daftar.every(({ penyulang }) => !penyulang)}
          onPress={() => pakai(SARING_JARINGAN_KOSONG)}
          style={gaya.tombol}
        />
        <Tombol label="Terapkan" onPress={() => pakai({ daftar: isian.daftar })} style={gaya.tombol} />
      </View>
    </SheetScrollView>
  );
}

interface HasilCariProps {
  sumber: readonly TempatTujuan[];
  teks: string;
  /** The last pick found no room. */
  penuh: boolean;
  onPilih: (nilai: EntriSaring) => void;
}

function HasilCari({ sumber, teks, penuh, onPilih }: HasilCariProps) {
  const warna = gayaSaring(useWarna());
  const hasil = useMemo(() => cariTujuanJaringan(sumber, teks), [sumber, teks]);
  return (
    <>
      {penuh && (
        <Text variant="label" warna="bahaya" role="alert">
          Maksimal {MAKS_ENTRI_SARING} penyulang — hapus salah satu dulu.
        </Text>
      )}
      {hasil.length === 0 ? (
        <Text variant="keterangan">Tidak ada penyulang, zona, atau segmen yang cocok.</Text>
      ) : (
        <View style={warna.kotak}>
          {hasil.map((tujuan, ke) => (
            <BarisHasil key={tujuan.kunci} {...tujuan} pertama={ke === 0} onPilih={onPilih} />
          ))}
        </View>
      )}
    </>
  );
}

interface BarisHasilProps extends Omit<TujuanJaringan, 'kunci'> {
  pertama: boolean;
  onPilih: (nilai: EntriSaring) => void;
}

function BarisHasil({ tingkat, label, jalur, nilai, pertama, onPilih }: BarisHasilProps) {
  const warna = gayaSaring(useWarna());
  return (
    <Sentuh
      aria-label={gabungTeks(', ', [`${tingkat} ${label}`, jalur])}
      onPress={() => onPilih(nilai)}
      style={[gaya.baris, !pertama && warna.pemisah]}
    >
      <View style={gaya.teks}>
        <Text variant="label" numberOfLines={1}>
          {label}
        </Text>
        {jalur ? (
          <Text variant="keterangan" numberOfLines={1}>
            {jalur}
          </Text>
        ) : null}
      </View>
      <Text variant="keterangan">{NAMA_TINGKAT[tingkat]}</Text>
    </Sentuh>
  );
}

interface DaftarEntriProps {
  sumber: readonly TempatTujuan[];
  isian: IsianSaring;
  onUbah: (isian: IsianSaring) => void;
}

function DaftarEntri({ sumber, isian, onUbah }: DaftarEntriProps) {
  const warna = gayaSaring(useWarna());
  const banyak = isian.daftar.length > 1;
  return (
    <>
      {isian.daftar.map((entri, ke) =>
        ke === isian.diubah ? (
          <View key={ke} style={gaya.entri}>
            {banyak && (
              <View style={gaya.judulEntri}>
                <Text variant="label" role="heading">
                  Penyulang {ke + 1}
                </Text>
                <Tombol
                  rupa="polos"
                  nada="bahaya"
                  ukuran="kecil"
                  label="Hapus"
                  aria-label={`Hapus penyulang ${ke + 1}`}
                  onPress={() => onUbah(hapusEntri(isian, ke))}
                />
              </View>
            )}
            <PilihPenyulangZonaSegmen
              sumber={sumber}
              nilai={entri}
              placeholderSegmen="Semua segmen"
              onChange={(baru) => onUbah(gantiEntri(isian, ke, baru))}
            />
          </View>
        ) : (
          <BarisEntri
            key={ke}
            label={labelEntri(entri)}
            onTekan={() => onUbah({ ...isian, diubah: ke })}
            onHapus={() => onUbah(hapusEntri(isian, ke))}
          />
        ),
      )}
      {bisaTambah(isian) && (
        <Tombol
          rupa="polos"
          Icon={Plus}
          label="Tambah penyulang"
          onPress={() => onUbah(tambahEntri(isian))}
          style={warna.tambah}
        />
      )}
    </>
  );
}

/** An entry that isn't being changed. */
function BarisEntri({ label, onTekan, onHapus }: { label: string; onTekan: () => void; onHapus: () => void }) {
  const warna = gayaSaring(useWarna());
  return (
    <View style={[warna.kotak, gaya.barisEntri]}>
      <Sentuh
        aria-label={`${label || 'Penyulang belum dipilih'}. Ketuk untuk mengubah`}
        onPress={onTekan}
        style={[gaya.baris, gaya.teks]}
      >
        <View style={gaya.teks}>
          <Text variant="label" numberOfLines={2}>
            {label || 'Belum dipilih'}
          </Text>
          <Text variant="keterangan">Ketuk untuk ubah zona / segmen</Text>
        </View>
      </Sentuh>
      <TombolIkon Icon={X} label={label ? `Hapus ${label}` : 'Hapus penyulang'} ukuranIkon={16} onPress={onHapus} />
    </View>
  );
}

const gaya = StyleSheet.create({
  kolom: { gap: spacing.lg, paddingHorizontal: spacing.xl },
  kepala: { paddingHorizontal: 0, paddingBottom: 0 },
  jarak: { flexGrow: 1 },
  kaki: { flexDirection: 'row', gap: spacing.lg },
  tombol: { flex: 1 },
  entri: { gap: spacing.sm },
  judulEntri: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  baris: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.md,
  },
  barisEntri: { flexDirection: 'row', alignItems: 'center' },
  teks: { flex: 1 },
});

const gayaSaring = buatGaya((palet) =>
  StyleSheet.create({
    kotak: {
      overflow: 'hidden',
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garisKartu,
      backgroundColor: palet.permukaan,
    },
    pemisah: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    tambah: { borderWidth: 1, borderStyle: 'dashed', borderColor: palet.kontrol },
  }),
);
