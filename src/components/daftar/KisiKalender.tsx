import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { pekanBulan } from '@/shared/dashboard/kalender';
import { formatDateShort, type RentangHari } from '@/shared/dashboard/periode';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { BULAN_PENDEK, NAMA_BULAN } from '@/shared/util/wita';

const HARI_PENDEK = ['Sen', 'Sel', 'Rab', 'Kam', 'Jum', 'Sab', 'Min'];

/** January is 0. */
interface Bulan {
  tahun: number;
  bulan: number;
}

interface Hari {
  rentang: RentangHari;
  hariIni: string;
  onKetuk: (hari: string) => void;
}

/** The days of a month, with a band over the chosen range. */
export function KisiHari({ tahun, bulan, ...pilihan }: Bulan & Hari) {
  const gaya = gayaKisi(useWarna());
  return (
    <View>
      <View style={gaya.baris}>
        {HARI_PENDEK.map((nama) => (
          <Text key={nama} variant="keterangan" style={gaya.namaHari}>
            {nama}
          </Text>
        ))}
      </View>
      {pekanBulan(tahun, bulan).map((pekan, nomor) => (
        <View key={nomor} style={gaya.baris}>
          {pekan.map((hari, index) =>
            hari ? <SelHari key={index} hari={hari} {...pilihan} /> : <View key={index} style={gaya.sel} />,
          )}
        </View>
      ))}
    </View>
  );
}

function SelHari({ hari, rentang: { from, to }, hariIni, onKetuk }: Hari & { hari: string }) {
  const palet = useWarna();
  const gaya = gayaKisi(palet);
  const ujung = hari === from || hari === to;
  const diAntara = from !== '' && from < hari && hari < to;
  const berpita = from !== to && from !== '' && to !== '' && (ujung || diAntara);
  const color = ujung ? palet.teksDiAksen : diAntara ? palet.aksen : palet.slate[900];
  return (
    <Sentuh
      aria-label={formatDateShort(hari)}
      aria-selected={ujung || diAntara}
      hitSlop={0}
      onPress={() => onKetuk(hari)}
      style={gaya.sel}
    >
      {berpita && <View style={[gaya.pita, hari === from && gaya.pitaAwal, hari === to && gaya.pitaAkhir]} />}
      <View style={[gaya.bulat, ujung ? gaya.aktif : hari === hariIni && gaya.kini]}>
        <Text variant="isi" style={[(ujung || hari === hariIni) && gaya.tebal, { color }]}>
          {Number(hari.slice(8))}
        </Text>
      </View>
    </Sentuh>
  );
}

interface Panel {
  kini: Date;
  onPilih: (pilihan: number) => void;
}

export function PanelBulan({ tahun, bulan, kini, onPilih }: Bulan & Panel) {
  const gaya = gayaKisi(useWarna());
  return (
    <>
      <View style={gaya.kepalaPanel}>
        <Text variant="keterangan">Pilih bulan · {tahun}</Text>
      </View>
      <View style={gaya.panel}>
        {BULAN_PENDEK.map((label, index) => (
          <PilihanSel
            key={label}
            label={label}
            nama={`${NAMA_BULAN[index]} ${tahun}`}
            aktif={index === bulan}
            kini={tahun === kini.getFullYear() && index === kini.getMonth()}
            onPress={() => onPilih(index)}
          />
        ))}
      </View>
    </>
  );
}

/** Twelve years at a time. It opens with more of the past than of the future. */
export function PanelTahun({ tahun, kini, onPilih }: Pick<Bulan, 'tahun'> & Panel) {
  const gaya = gayaKisi(useWarna());
  const [pertama, setPertama] = useState(tahun - 8);
  return (
    <>
      <View style={gaya.kepalaPanel}>
        <Text variant="keterangan" style={gaya.penuh}>
          Pilih tahun · {pertama}–{pertama + 11}
        </Text>
        <TombolIkon Icon={ChevronLeft} label="12 tahun sebelumnya" sisi={36} onPress={() => setPertama(pertama - 12)} />
        <TombolIkon
          Icon={ChevronRight}
          label="12 tahun berikutnya"
          sisi={36}
          onPress={() => setPertama(pertama + 12)}
        />
      </View>
      <View style={gaya.panel}>
        {Array.from({ length: 12 }, (_, index) => pertama + index).map((satu) => (
          <PilihanSel
            key={satu}
            label={`${satu}`}
            nama={`Tahun ${satu}`}
            aktif={satu === tahun}
            kini={satu === kini.getFullYear()}
            onPress={() => onPilih(satu)}
          />
        ))}
      </View>
    </>
  );
}

function PilihanSel(props: { label: string; nama: string; aktif: boolean; kini: boolean; onPress: () => void }) {
  const { label, nama, aktif, kini, onPress } = props;
  const gaya = gayaKisi(useWarna());
  return (
    <Sentuh
      aria-label={nama}
      aria-selected={aktif}
      onPress={onPress}
      style={[gaya.pilihan, aktif ? gaya.aktif : kini && gaya.kini]}
    >
      <Text variant="isi" warna={aktif ? 'teksDiAksen' : 'teks'} style={(aktif || kini) && gaya.tebal}>
        {label}
      </Text>
    </Sentuh>
  );
}

const SISI_HARI = 38;
const TINGGI_SEL = 44;

const gayaKisi = buatGaya((palet) => {
  const tengah = { alignItems: 'center', justifyContent: 'center' } as const;
  return StyleSheet.create({
    penuh: { flex: 1 },
    baris: { flexDirection: 'row' },
    namaHari: { flex: 1, paddingVertical: spacing.xs, textAlign: 'center', fontWeight: '600' },
    sel: { ...tengah, flex: 1, height: TINGGI_SEL },
    pita: {
      position: 'absolute',
      top: (TINGGI_SEL - SISI_HARI) / 2,
      left: 0,
      right: 0,
      height: SISI_HARI,
      backgroundColor: palet.biru[100],
    },
    pitaAwal: { left: '50%' },
    pitaAkhir: { right: '50%' },
    bulat: {
      ...tengah,
      width: SISI_HARI,
      height: SISI_HARI,
      borderWidth: 0,
      borderRadius: SISI_HARI / 2,
      overflow: 'hidden',
    },
    aktif: { backgroundColor: palet.aksenIsi },
    kini: { borderWidth: 1.5, borderColor: palet.aksenIsi },
    tebal: { fontWeight: '700' },
    kepalaPanel: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg, height: 40, paddingLeft: spacing.xs },
    panel: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      justifyContent: 'space-between',
      flexGrow: 1,
      alignContent: 'space-evenly',
    },
    pilihan: { ...tengah, width: '23.5%', height: 42, borderRadius: radius.lg, backgroundColor: palet.permukaanMuda },
  });
});
