import Route from 'lucide-react-native/icons/route';
import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { FormSection, Keterangan } from '@/components/form/FormSection';
import { QuickSearchField } from '@/components/form/QuickSearchField';
import { TombolKecil } from '@/components/wilayah/TombolKecil';
import { WilayahSummaryCard } from '@/components/wilayah/WilayahSummaryCard';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { jarakKeJalurMeter, teksJarak } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { RADIUS_OTOMATIS_METER } from '../../aturan/terdekat';
import type { IsianHasil } from '../../form/isian';
import {
  entriSegmen,
  gantiSegmen,
  jalurDari,
  keteranganEntri,
  namaJalur,
  tempatJalur,
  type CalonTempat,
  type EntriSegmen,
  type Penawaran,
  type SegmenHasil,
} from '../../form/tempat';
import { useTempatHasil } from '../../form/use-tempat';
import { DaftarTerdekat } from './DaftarTerdekat';

/** The segment of the result. */
export const BagianSegmen = memo(function BagianSegmen({ form }: { form: Form<IsianHasil> }) {
  const segmen = useValue(form, (isian) => isian.segmen);
  const [mengubah, setMengubah] = useState(false);
  const tempat = useTempatHasil(form);
  const pilih = useFungsiStabil((dipilih: SegmenHasil) => {
    form.change((isian) => ({ ...gantiSegmen(isian, dipilih), segmenDipilih: true }));
    setMengubah(false);
  });
  return (
    <FormSection
      Icon={Route}
      title="Segmen JTM"
      required
      aksi={
        segmen && mengubah ? (
          <Tombol rupa="polos" nada="netral" ukuran="kecil" label="Batal" onPress={() => setMengubah(false)} />
        ) : undefined
      }
    >
      {segmen && !mengubah ? (
        <Terpilih segmen={segmen} lokasi={tempat.lokasi} onUbah={() => setMengubah(true)} />
      ) : (
        <Pilihan tempat={tempat} segmen={segmen} onPilih={pilih} />
      )}
    </FormSection>
  );
});

interface TerpilihProps {
  segmen: SegmenHasil;
  lokasi: Koordinat | null;
  onUbah: () => void;
}

function Terpilih({ segmen, lokasi, onUbah }: TerpilihProps) {
  if (segmen.jenis === 'master') {
    const { ulp, penyulang, zona, segmen: nama } = segmen.segmen;
    return (
      <>
        <WilayahSummaryCard ulp={ulp} penyulang={penyulang} zona={zona} segmen={nama} onEdit={onUbah} />
        <Keterangan>Dari master — segmen ini belum digambar di Aset JTM.</Keterangan>
      </>
    );
  }
  const { ulp, penyulang, zona, coords } = segmen.jalur;
  const jarak = lokasi && jarakKeJalurMeter(lokasi.latitude, lokasi.longitude, coords);
  return (
    <WilayahSummaryCard
      ulp={ulp ?? undefined}
      penyulang={penyulang ?? undefined}
      zona={zona ?? undefined}
      segmen={namaJalur(segmen.jalur)}
      jarakMeter={jarak !== null && Number.isFinite(jarak) ? Math.round(jarak) : null}
      onEdit={onUbah}
    />
  );
}

interface PilihanProps {
  tempat: ReturnType<typeof useTempatHasil>;
  /** The segment that is being changed. */
  segmen: SegmenHasil | null;
  onPilih: (segmen: SegmenHasil) => void;
}

function Pilihan({ tempat, segmen, onPilih }: PilihanProps) {
  const { lines, master, penawaran, calon, dekat, lain, lokasi, setSemuaPenyulang } = tempat;
  const entri = useMemo(() => entriSegmen(lines, penawaran, master), [lines, penawaran, master]);
  const baris = useMemo(
    () =>
      calon.map(({ line, jarakMeter }) => ({ id: line.id, nama: namaJalur(line), sub: tempatJalur(line), jarakMeter })),
    [calon],
  );
  const pilihCalon = (id: string) => {
    const dipilih = calon.find(({ line }) => line.id === id);
    if (dipilih) onPilih({ jenis: 'jalur', jalur: dipilih.line });
  };
  const adaMaster = master.length > 0;
  return (
    <>
      {/* Without the lines, the phone can't tell whether that feeder is drawn. */}
      {lines.length > 0 && <BatasPenyulang penawaran={penawaran} onSemua={setSemuaPenyulang} />}
      {lain && <PenyulangLain lain={lain} onSemua={() => setSemuaPenyulang(true)} />}
      {!segmen && dekat > 1 && (
        <Peringatan>{`Ada ${dekat} segmen dalam ${RADIUS_OTOMATIS_METER} m — pilih yang sesuai.`}</Peringatan>
      )}
      {!segmen && lokasi && dekat === 0 && calon.length > 0 && adaMaster && (
        <Keterangan>
          {`Tidak ada jalur dalam ${RADIUS_OTOMATIS_METER} m. Segmen belum digambar? Cari dari master di bawah.`}
        </Keterangan>
      )}
      {calon.length > 0 ? (
        <DaftarTerdekat
          keterangan="dari lokasi hasil"
          satuan="segmen"
          baris={baris}
          terpilihId={jalurDari(segmen)?.id ?? null}
          onPilih={pilihCalon}
        />
      ) : (
        <Keterangan>{alasanKosong(tempat)}</Keterangan>
      )}
      {entri.length > 0 && <CariSegmen entri={entri} calon={calon} onPilih={onPilih} />}
    </>
  );
}

function alasanKosong({ lokasi, tanpaLokasi, memuatJalur, lines, master }: PilihanProps['tempat']): string {
  const adaMaster = master.length > 0;
  if (!lokasi && !tanpaLokasi) return 'Menunggu lokasi…';
  if (memuatJalur) return 'Memuat jalur JTM…';
  if (lines.length === 0) {
    return adaMaster
      ? 'Data jalur JTM belum tersedia di HP ini — cari segmennya dari master di bawah.'
      : 'Data jalur JTM belum tersedia di HP ini — buka sekali saat online.';
  }
  if (tanpaLokasi) return 'Cari segmennya di bawah.';
  return adaMaster
    ? 'Tidak ada jalur JTM di sekitar — segmen ini mungkin belum digambar. Cari segmennya di bawah, termasuk dari master.'
    : 'Tidak ada jalur JTM di sekitar. Cari segmennya di bawah.';
}

function Peringatan({ children }: { children: string }) {
  return (
    <Text variant="keterangan" warna="pendingTeks" aria-live="polite" style={gaya.tebal}>
      {children}
    </Text>
  );
}

/** Says whether only the feeder that the patrol is aimed at is offered, and lets the inspector change that. */
function BatasPenyulang({ penawaran, onSemua }: { penawaran: Penawaran; onSemua: (semua: boolean) => void }) {
  const { tujuan, tujuanTergambar, terbatas } = penawaran;
  if (!tujuan) return null;
  const teks = !tujuanTergambar
    ? `Penyulang ${tujuan} belum tergambar di Aset JTM — semua penyulang ditampilkan`
    : terbatas
      ? `Hanya penyulang tujuan sesi: ${tujuan}`
      : 'Semua penyulang ditampilkan';
  return (
    <View style={gaya.baris}>
      <Text variant="keterangan" style={gaya.lentur}>
        {teks}
      </Text>
      {tujuanTergambar && (
        <TombolKecil label={terbatas ? 'Semua penyulang' : `Hanya ${tujuan}`} onPress={() => onSemua(terbatas)} />
      )}
    </View>
  );
}

function PenyulangLain({ lain, onSemua }: { lain: NonNullable<CalonTempat['lain']>; onSemua: () => void }) {
  const { line, jarakMeter } = lain;
  return (
    <KotakPesan
      nada="pending"
      pesan={`Titik ini lebih dekat ke ${namaJalur(line)} (${teksJarak(jarakMeter)}) — penyulang ${line.penyulang || 'lain'}, bukan tujuan sesi. Pastikan penyulangnya benar.`}
    >
      <View style={gaya.awal}>
        <TombolKecil label="Tampilkan semua penyulang" onPress={onSemua} />
      </View>
    </KotakPesan>
  );
}

interface CariSegmenProps {
  entri: readonly EntriSegmen[];
  calon: CalonTempat['calon'];
  onPilih: (segmen: SegmenHasil) => void;
}

function CariSegmen({ entri, calon, onPilih }: CariSegmenProps) {
  return (
    <QuickSearchField
      entries={entri}
      getKey={({ key }) => key}
      getTitle={({ judul }) => judul}
      getSubtitle={(satu) => keteranganEntri(satu, calon)}
      onPick={({ segmen }) => onPilih(segmen)}
      maxHasil={12}
      tinggiMaksHasil={300}
      placeholder="Cari segmen, penyulang, atau zona…"
      emptyText="Tidak ada segmen yang cocok dengan “{q}”"
    />
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  lentur: { flex: 1 },
  awal: { alignItems: 'flex-start' },
  tebal: { fontWeight: '600' },
});
