import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ketukHari, ringkasanKalender, satuHari } from '@/shared/dashboard/kalender';
import { rentangBulan, type RentangHari } from '@/shared/dashboard/periode';
import { Chip } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { fmtYmd, keTanggal } from '@/shared/util/hari';
import { NAMA_BULAN } from '@/shared/util/wita';

import { KisiHari, PanelBulan, PanelTahun } from './KisiKalender';

interface Props extends Partial<RentangHari> {
  onChange: (from: string, to: string) => void;
}

/** A month on which one tap picks a day and a second one a range. It opens on the month of the range's end. */
export function RangeCalendar({ from = '', to = '', onChange }: Props) {
  const palet = useWarna();
  const gaya = gayaKalender(palet);
  const [kini] = useState(() => new Date());
  const [tampil, setTampil] = useState(() => keTanggal(to) ?? keTanggal(from) ?? kini);
  const [panel, setPanel] = useState<'bulan' | 'tahun' | null>(null);

  const rentang = { from, to };
  const [tahun, bulan] = [tampil.getFullYear(), tampil.getMonth()];
  const namaBulan = NAMA_BULAN[bulan] ?? '';
  const sebulan = rentangBulan(tahun, bulan);
  const sebulanTerpilih = from === sebulan.from && to === sebulan.to;

  const geser = (langkah: number) => setTampil(new Date(tahun, bulan + langkah, 1));
  const alihPanel = (nama: typeof panel) => setPanel(panel === nama ? null : nama);
  function lompat(keTahun: number, keBulan: number) {
    setTampil(new Date(keTahun, keBulan, 1));
    setPanel(null);
  }
  function ketuk(hari: string) {
    const baru = ketukHari(rentang, hari);
    if (baru) onChange(baru.from, baru.to);
  }

  return (
    <View style={gaya.kartu}>
      <View style={gaya.ringkasan}>
        <View style={gaya.penuh}>
          <Text variant="label" aria-live="polite" style={gaya.teksRingkasan}>
            {ringkasanKalender(rentang)}
          </Text>
          {satuHari(rentang) && (
            <Text variant="keterangan" style={gaya.petunjuk}>
              Ketuk tanggal lain untuk membuat rentang
            </Text>
          )}
        </View>
        <Chip
          label="Sebulan penuh"
          aria-label={`Pilih seluruh ${namaBulan} ${tahun}`}
          terpilih={sebulanTerpilih}
          warna={sebulanTerpilih ? palet.teksDiAksen : palet.aksen}
          style={[gaya.sebulan, { backgroundColor: sebulanTerpilih ? palet.aksenIsi : palet.aksenTint }]}
          gayaLabel={gaya.teksRingkasan}
          onPress={() => onChange(sebulan.from, sebulan.to)}
        />
      </View>

      <View style={gaya.navigasi}>
        <TombolIkon Icon={ChevronLeft} label="Bulan sebelumnya" onPress={() => geser(-1)} />
        <View style={gaya.pil}>
          <DropdownPill
            label={`${tahun}`}
            nama="Pilih tahun"
            open={panel === 'tahun'}
            onPress={() => alihPanel('tahun')}
          />
          <DropdownPill
            label={namaBulan}
            nama="Pilih bulan"
            open={panel === 'bulan'}
            onPress={() => alihPanel('bulan')}
          />
        </View>
        <TombolIkon Icon={ChevronRight} label="Bulan berikutnya" onPress={() => geser(1)} />
      </View>

      <View style={gaya.isi}>
        {panel === 'bulan' && (
          <PanelBulan tahun={tahun} bulan={bulan} kini={kini} onPilih={(ke) => lompat(tahun, ke)} />
        )}
        {panel === 'tahun' && <PanelTahun tahun={tahun} kini={kini} onPilih={(ke) => lompat(ke, bulan)} />}
        {panel === null && (
          <KisiHari tahun={tahun} bulan={bulan} rentang={rentang} hariIni={fmtYmd(kini)} onKetuk={ketuk} />
        )}
      </View>
    </View>
  );
}

function DropdownPill(props: { label: string; nama: string; open: boolean; onPress: () => void }) {
  const { label, nama, open, onPress } = props;
  const palet = useWarna();
  const gaya = gayaKalender(palet);
  const color = open ? palet.aksen : palet.teks;
  return (
    <Chip
      label={label}
      aria-label={nama}
      aria-expanded={open}
      aria-selected={undefined}
      terpilih={open}
      warna={color}
      gayaLabel={gaya.tebal}
      ujung={<ChevronDown size={14} color={color} style={open && gaya.terbalik} />}
      onPress={onPress}
    />
  );
}

const gayaKalender = buatGaya((palet) =>
  StyleSheet.create({
    kartu: { borderWidth: 1, borderRadius: radius.xl, borderColor: palet.garis, overflow: 'hidden' },
    // As high with the hint as without it, so that the days don't move under the finger between two taps.
    ringkasan: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      minHeight: 60,
      paddingHorizontal: 10,
      backgroundColor: palet.permukaanMuda,
    },
    penuh: { flex: 1 },
    teksRingkasan: { fontSize: 12 },
    petunjuk: { fontSize: 11, lineHeight: 14 },
    sebulan: { paddingHorizontal: 10, borderWidth: 0 },
    navigasi: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingTop: spacing.xs },
    pil: { flexDirection: 'row', gap: spacing.sm },
    tebal: { fontWeight: '700' },
    terbalik: { transform: [{ rotate: '180deg' }] },
    // Room for six weeks in every month: the sheet grows upwards, and would move the arrows under the finger.
    isi: { minHeight: 300, paddingHorizontal: spacing.md, paddingBottom: spacing.md },
  }),
);
