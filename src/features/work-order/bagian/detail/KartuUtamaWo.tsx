import CalendarClock from 'lucide-react-native/icons/calendar-clock';
import User from 'lucide-react-native/icons/user';
import { StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { Lencana } from '@/shared/ui/Chip';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { useSekarang } from '@/shared/util/use-sekarang';

import { hitungTerlambat } from '../../aturan';
import type { DetailWorkOrder, PekerjaanWo } from '../../rekaman';
import { LABEL_PRIORITAS_WO } from '../../status';
import { formatTenggat, lokasiRingkasWo, objekWoHp, waktuRelatif } from '../../teks';
import { chipStatusTema, WARNA_PRIORITAS_WO } from '../../warna';
import { TahapanWo } from '../TahapanWo';

// The form that makes work orders has other words for some of these.
const LABEL_ALASAN = new Map([
  ['RUTIN', 'Rutin'],
  ['TEMUAN', 'Tindak lanjut temuan'],
  ['BEBAN', 'Beban'],
  ['KELUHAN', 'Keluhan'],
  ['LAINNYA', 'Lainnya'],
]);
const LABEL_WAKTU = { SIANG: 'Siang', MALAM: 'Malam' };
const LABEL_MODE = { JURUSAN: 'Per jurusan', INDUK: 'Induk (rel / PHB)' };

interface KartuUtamaWoProps {
  wo: DetailWorkOrder;
  /** The user's report of it, or its correction, is still on this phone. */
  dilaporkan: boolean;
}

/** What is to be done where, how far it is, and by when. */
export function KartuUtamaWo({ wo, dilaporkan }: KartuUtamaWoProps) {
  const { gelap } = useWarna();
  const sekarang = useSekarang();
  const terlambat = hitungTerlambat(wo, useHariIniWita()) && !dilaporkan;
  const wilayah = lokasiRingkasWo(wo);
  const warnaPrioritas = WARNA_PRIORITAS_WO[wo.prioritas];
  const prioritas = warnaPrioritas && chipStatusTema(warnaPrioritas, gelap);
  const tenggat = formatTenggat(wo.tenggat);
  const dibuat = waktuRelatif(wo.createdAt, sekarang) ?? (wo.createdAt || '-');
  const mengukur = wo.modul === 'pengukuran_gardu' || wo.modul === 'penyeimbangan_gardu';
  return (
    <KartuDetail>
      <View>
        <Text variant="subjudul" role="heading" selectable style={gaya.tebal}>
          {objekWoHp(wo)}
        </Text>
        {wilayah ? <Text variant="keterangan">{wilayah}</Text> : null}
      </View>
      {/* What was sent back is corrected by then, and nobody need do it again. */}
      <TahapanWo status={dilaporkan && wo.status === 'REJECT' ? 'PENDING' : wo.status} />
      <View style={gaya.chip}>
        <Lencana
          label={LABEL_PRIORITAS_WO[wo.prioritas]}
          warna={prioritas?.fg}
          style={prioritas && { backgroundColor: prioritas.bg }}
        />
        <Lencana
          Icon={CalendarClock}
          nada={terlambat ? 'bahaya' : 'netral'}
          label={tenggat ? gabungTeks(' · ', [terlambat && 'Terlambat', `Tenggat ${tenggat}`]) : 'Tanpa tenggat'}
        />
        {wo.peranPenerima ? <Lencana Icon={User} label={wo.peranPenerima.replaceAll('_', ' ')} /> : null}
      </View>
      <GarisDetail />
      <KisiData>
        <SelData label="Alasan" nilai={wo.alasan && (LABEL_ALASAN.get(wo.alasan) ?? wo.alasan)} />
        <SelData label="Dibuat" nilai={`${wo.createdByName ?? '-'} · ${dibuat}`} penuh={!wo.alasan && !mengukur} />
        {mengukur && <SelData label="Waktu ukur" nilai={wo.waktuUkur && LABEL_WAKTU[wo.waktuUkur]} />}
        {mengukur && <SelData label="Mode" nilai={wo.modeUkur && LABEL_MODE[wo.modeUkur]} />}
        <SelData label="Catatan TL" nilai={wo.catatan} penuh />
      </KisiData>
    </KartuDetail>
  );
}

function teksPekerjaan({ kategoriPkr, jenisPkr, item, tindakan, jumlah, satuan }: PekerjaanWo): string {
  const apa = gabungTeks(' · ', [kategoriPkr, jenisPkr, item, tindakan]) || '-';
  if (typeof jumlah !== 'number') return apa;
  return gabungTeks(' ', [apa, `×${fmtAngka(jumlah)}`, satuan]);
}

interface KartuPekerjaanWoProps {
  pekerjaan: readonly PekerjaanWo[];
  /** The report's form starts with them. */
  diForm: boolean;
}

/** The jobs that the team lead asks for. */
export function KartuPekerjaanWo({ pekerjaan, diForm }: KartuPekerjaanWoProps) {
  return (
    <KartuDetail judul="Pekerjaan diminta" keterangan={`${pekerjaan.length} pekerjaan`}>
      {pekerjaan.map((satu, ke) => (
        <View key={ke} style={gaya.pekerjaan}>
          <Text variant="isi" warna="redup">{`${ke + 1}.`}</Text>
          <Text variant="isi" style={gaya.melebar}>
            {teksPekerjaan(satu)}
          </Text>
        </View>
      ))}
      {diForm && (
        <Text variant="keterangan">Daftar ini terisi otomatis di form — boleh diubah sesuai yang dikerjakan.</Text>
      )}
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  tebal: { fontWeight: '800' },
  chip: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  pekerjaan: { flexDirection: 'row', gap: spacing.md },
  melebar: { flex: 1 },
});
