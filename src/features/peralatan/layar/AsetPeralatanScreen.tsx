import { router } from 'expo-router';
import Tag from 'lucide-react-native/icons/tag';
import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import {
  JudulBaris,
  KepalaTanggal,
  KerangkaBaris,
  LajurBaris,
  TeksBaris,
  TeksKecil,
  TeksStatus,
} from '@/components/daftar/Baris';
import { DaftarKatalog } from '@/components/daftar/DaftarKatalog';
import { DiBawahKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { PemilihUlp, type UnitDipilih } from '@/components/daftar/PemilihUlp';
import { pitaSync, TombolSync, useSync } from '@/components/daftar/sync';
import { TEPI } from '@/components/daftar/ukuran';
import { KotakCari } from '@/components/form/KotakCari';
import { LembarPilih } from '@/components/form/LembarPilih';
import { labelUlp } from '@/features/aset-jtm/format';
import { WARNA_TANPA_KOORDINAT } from '@/features/aset-jtm/warna';
import { Chip } from '@/shared/ui/Chip';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';

import { berposisi, KATALOG, labelJenis, labelStatus, seksiPerJenis, teksLetak, type SeksiJenis } from '../aturan';
import { useKatalogPeralatan } from '../data';
import type { Peralatan } from '../rekaman';
import { warnaJenis, warnaStatus } from '../warna';

const SEMUA = '';
const JEDA_CARI_MS = 300;

/** The switching and protection equipment of the network, by kind. Only the server has it. */
export function AsetPeralatanScreen() {
  const [cari, setCari] = useState('');
  const [jenis, setJenis] = useState(SEMUA);
  const [ulp, setUlp] = useState<UnitDipilih | null>(null);
  const [memilihJenis, setMemilihJenis] = useState(false);
  const q = useDebouncedValue(cari, JEDA_CARI_MS).trim();
  const saringan = useMemo(
    () => ({ ...(jenis && { jenis }), ...(ulp && { ulp: ulp.key }), ...(q && { q }) }),
    [jenis, ulp, q],
  );
  const katalog = useKatalogPeralatan(saringan);
  const { daftarQ, rows, ringkasan, muatUlang } = katalog;
  const sync = useSync(muatUlang);
  const seksi = useMemo(() => seksiPerJenis(rows, ringkasan?.perJenis), [rows, ringkasan]);
  const opsiUlp = (ringkasan?.perUlp ?? []).map((satu) => ({
    key: satu.ulpKey,
    label: `ULP ${labelUlp(satu)}`,
    info: fmtAngka(satu.jumlah),
  }));

  const pita = pitaSync(sync);
  return (
    <LayarKaca
      header={
        <>
          <LayarHeader
            judul="Peralatan Jaringan"
            subjudul={ringkasan && `${fmtAngka(ringkasan.total)} peralatan`}
            kembaliKe="/"
            aksi={<TombolSync sync={sync} sibuk={daftarQ.isFetching && !daftarQ.isFetchingNextPage} />}
          />
          {pita && <View style={gaya.pita}>{pita}</View>}
        </>
      }
    >
      <StatusBarTema />
      <DiBawahKaca
        tetap={
          <View style={gaya.saringan}>
            <KotakCari value={cari} onChangeText={setCari} placeholder="Cari nama, kode, penyulang..." />
            <View style={gaya.chip}>
              <Chip
                Icon={Tag}
                label={jenis ? labelJenis(jenis) : 'Semua jenis'}
                terpilih={jenis !== SEMUA}
                onPress={() => setMemilihJenis(true)}
              />
              <PemilihUlp ulp={ulp} opsi={opsiUlp} onPilih={setUlp} />
            </View>
          </View>
        }
      >
        <DaftarKatalog<Peralatan, SeksiJenis>
          katalog={katalog}
          objek="peralatan"
          pesanOffline="Daftar peralatan dimuat langsung dari server dan tidak disalin ke perangkat."
          saringan={saringan}
          seksi={seksi}
          kepala={gambarKepala}
          baris={gambarBaris}
          segar={sync}
        />
      </DiBawahKaca>
      <LembarPilih
        judul="Jenis Peralatan"
        visible={memilihJenis}
        onClose={() => setMemilihJenis(false)}
        opsi={[
          { key: SEMUA, judul: 'Semua jenis' },
          ...Array.from(KATALOG, ([key, { label }]) => ({ key, judul: label })),
        ]}
        terpilih={jenis}
        onPilih={setJenis}
      />
    </LayarKaca>
  );
}

const gambarKepala = ({ title, jumlah }: SeksiJenis) => (
  <KepalaTanggal label={labelJenis(title)} jumlah={jumlah} satuan="peralatan" />
);
const gambarBaris = (peralatan: Peralatan) => <BarisPeralatan p={peralatan} />;

const BarisPeralatan = memo(function BarisPeralatan({ p }: { p: Peralatan }) {
  const { id, nama, kodePeralatan, jenis, statusOperasi, jumlahKubikel } = p;
  return (
    <KerangkaBaris
      foto={<View style={[gaya.kotak, { backgroundColor: warnaJenis(jenis) }]} />}
      onPress={() => router.push({ pathname: '/aset-peralatan/[id]', params: { id } })}
    >
      <LajurBaris
        kanan={
          statusOperasi !== 'OPERASI' && (
            <TeksStatus label={labelStatus(statusOperasi)} warna={warnaStatus(statusOperasi)} />
          )
        }
      >
        <JudulBaris lanjutan={kodePeralatan}>{nama || '—'}</JudulBaris>
      </LajurBaris>
      <TeksBaris>{teksLetak(p)}</TeksBaris>
      {(jumlahKubikel > 0 || !berposisi(p)) && (
        <View style={gaya.lajur}>
          {jumlahKubikel > 0 && <TeksKecil>{fmtAngka(jumlahKubikel)} kubikel</TeksKecil>}
          {!berposisi(p) && <TeksStatus label="Tanpa koordinat" warna={WARNA_TANPA_KOORDINAT} />}
        </View>
      )}
    </KerangkaBaris>
  );
});

const gaya = StyleSheet.create({
  pita: { paddingHorizontal: TEPI, paddingBottom: spacing.md },
  saringan: { gap: spacing.md, paddingHorizontal: TEPI },
  chip: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  kotak: { width: 8, height: 8, borderRadius: 2 },
  lajur: { flexDirection: 'row', gap: spacing.md },
});
