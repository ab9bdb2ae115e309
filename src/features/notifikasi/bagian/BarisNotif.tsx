import Bell from 'lucide-react-native/icons/bell';
import CalendarClock from 'lucide-react-native/icons/calendar-clock';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import CircleArrowUp from 'lucide-react-native/icons/circle-arrow-up';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import FileSearch from 'lucide-react-native/icons/file-search';
import FileText from 'lucide-react-native/icons/file-text';
import Megaphone from 'lucide-react-native/icons/megaphone';
import Zap from 'lucide-react-native/icons/zap';
import { StyleSheet, View } from 'react-native';

import { Hitungan } from '@/shared/ui/Hitungan';
import { teksBerwarnaGelap } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';

import type { NotifikasiItem } from '../rekaman';
import type { Deret } from '../susunan';
import { teksNotif, waktuBaris } from '../teks';
import { WARNA_SELESAI, WARNA_STATUS_UPDATE, WARNA_UBIN } from '../warna';
import { AWAL_TEKS, gayaKerangka, TitikBelum, Ubin, type Rupa } from './Kerangka';

const RUPA_KATEGORI = new Map<string, Rupa>([
  ['work_order', { Icon: ClipboardList, ...WARNA_UBIN.biru }],
  ['laporan', { Icon: FileText, ...WARNA_UBIN.hijau }],
  ['temuan', { Icon: FileSearch, ...WARNA_UBIN.merah }],
  ['update_aplikasi', { Icon: CircleArrowUp, ...WARNA_UBIN.ungu }],
  ['siaran', { Icon: Megaphone, ...WARNA_UBIN.jingga }],
  ['terjadwal', { Icon: CalendarClock, ...WARNA_UBIN.nila }],
]);

function rupaNotif({ kategori, modul }: NotifikasiItem): Rupa {
  if (kategori === 'laporan' && modul === 'gangguan') return { Icon: Zap, ...WARNA_UBIN.kuning };
  return RUPA_KATEGORI.get(kategori) ?? { Icon: Bell, ...WARNA_UBIN.kelabu };
}

function IkonKategori({ n, redup }: { n: NotifikasiItem; redup: boolean }) {
  return <Ubin rupa={rupaNotif(n)} redup={redup} />;
}

interface BarisJudulProps {
  judul: string;
  waktu: string;
  keadaan: 'baru' | 'dibaca' | 'selesai';
}

function BarisJudul({ judul, waktu, keadaan }: BarisJudulProps) {
  return (
    <View style={gaya.barisJudul}>
      <Text
        variant="isi"
        warna={keadaan === 'selesai' ? 'sekunder' : 'teks'}
        numberOfLines={1}
        style={[gaya.lentur, gaya[keadaan]]}
      >
        {judul}
      </Text>
      <Text variant="keterangan" style={gaya.waktu}>
        {waktu}
      </Text>
    </View>
  );
}

interface BarisNotifProps {
  n: NotifikasiItem;
  /** It stands under its open group, which shows the tile and the title that all members share. */
  anak: boolean;
  sekarang: number;
  status?: string;
  onPress: () => void;
}

export function BarisNotif({ n, anak, sekarang, status, onPress }: BarisNotifProps) {
  const palet = useWarna();
  const kerangka = gayaKerangka(palet);
  const terbaca = (warna: string) => ({ color: palet.gelap ? teksBerwarnaGelap(warna) : warna });
  const { utama, label, isi } = teksNotif(n);
  const { dibaca, selesai } = n;
  const keadaan = dibaca ? 'dibaca' : 'baru';
  return (
    <Sentuh
      aria-label={gabungTeks('. ', [!dibaca && 'Belum dibaca', n.judul, n.isi, selesai])}
      onPress={onPress}
      style={[kerangka.baris, anak && gaya.anak]}
    >
      <TitikBelum belum={!dibaca} />
      {!anak && <IkonKategori n={n} redup={selesai !== null} />}
      <View style={kerangka.teks}>
        <BarisJudul
          judul={(anak && isi.trim()) || utama}
          waktu={waktuBaris(n.createdAt, sekarang)}
          keadaan={selesai ? 'selesai' : keadaan}
        />
        <Text variant="keterangan" numberOfLines={2}>
          {selesai && (
            <Text
              style={[gaya.beres, terbaca(WARNA_SELESAI)]}
            >{`${selesai.charAt(0).toUpperCase()}${selesai.slice(1)} · `}</Text>
          )}
          {gabungTeks(' · ', [label, !anak && isi.trim()])}
        </Text>
        {status && (
          <Text variant="keterangan" style={[kerangka.tebal, terbaca(WARNA_STATUS_UPDATE)]}>
            {status}
          </Text>
        )}
      </View>
    </Sentuh>
  );
}

interface BarisGrupProps {
  items: Deret;
  terbuka: boolean;
  sekarang: number;
  onPress: () => void;
  onAlih: () => void;
}

/** A run of like notices. The newest one stands for all. */
export function BarisGrup({ items, terbuka, sekarang, onPress, onAlih }: BarisGrupProps) {
  const kerangka = gayaKerangka(useWarna());
  const [terbaru] = items;
  const { utama, label } = teksNotif(terbaru);
  const belum = items.filter((n) => !n.dibaca).length;
  const beres = items.filter((n) => n.selesai).length;
  const hitungan = [`${items.length} notifikasi`, belum > 0 && `${belum} baru`, beres > 0 && `${beres} sudah beres`];
  return (
    <View style={gaya.grup}>
      <Sentuh
        aria-label={`${items.length} notifikasi: ${terbaru.judul}. ${belum} belum dibaca.`}
        onPress={onPress}
        style={[kerangka.baris, gaya.isiGrup]}
      >
        <TitikBelum belum={belum > 0} />
        <View>
          <IkonKategori n={terbaru} redup={beres === items.length} />
          <Hitungan jumlah={items.length} warna={rupaNotif(terbaru).ikon} tinggi={20} style={gaya.hitungan} />
        </View>
        <View style={kerangka.teks}>
          <BarisJudul
            judul={utama}
            waktu={waktuBaris(terbaru.createdAt, sekarang)}
            keadaan={belum > 0 ? 'baru' : 'dibaca'}
          />
          <Text variant="keterangan" numberOfLines={1}>
            {gabungTeks(' · ', [label, ...hitungan])}
          </Text>
        </View>
      </Sentuh>
      <TombolIkon
        Icon={terbuka ? ChevronUp : ChevronDown}
        label={terbuka ? 'Tutup rincian' : 'Lihat satu per satu'}
        aria-expanded={terbuka}
        sisi={44}
        ukuranIkon={18}
        onPress={onAlih}
      />
    </View>
  );
}

const gaya = StyleSheet.create({
  barisJudul: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  lentur: { flex: 1 },
  baru: { fontWeight: '700' },
  dibaca: { fontWeight: '500' },
  selesai: { fontWeight: '400' },
  waktu: { fontSize: fontSize.tiny },
  beres: { fontWeight: '600' },
  anak: { minHeight: 52, paddingVertical: spacing.sm, paddingLeft: AWAL_TEKS - 20 },
  grup: { flexDirection: 'row', alignItems: 'center' },
  isiGrup: { flex: 1, paddingRight: 0 },
  hitungan: { position: 'absolute', top: -6, right: 5 },
});
