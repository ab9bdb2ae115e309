import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { KotakCentang } from '@/shared/ui/Centang';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import { labelJenisWo } from '../../jenis';
import { labelPrioritasUsulan, letakUsulan, sumberUkurUsulan, type UsulanWo } from '../../usulan/aturan';
import { chipStatusTema, WARNA_PRIORITAS_WO } from '../../warna';

interface KartuUsulanProps {
  b: UsulanWo;
  modePilih: boolean;
  dipilih: boolean;
  /** It may be chosen now, or taken back. */
  bisaPilih: boolean;
  onKetuk: (b: UsulanWo) => void;
}

/** A proposal in the list. */
export const KartuUsulan = memo(function KartuUsulan({ b, modePilih, dipilih, bisaPilih, onKetuk }: KartuUsulanProps) {
  const palet = useWarna();
  const gaya = gayaKartu(palet);
  const { modul, prioritas, gardu, pemicu, keterangan } = b;
  const jenis = labelJenisWo(modul);
  const warna = WARNA_PRIORITAS_WO[prioritas];
  const { fg, bg } = warna ? chipStatusTema(warna, palet.gelap) : { fg: palet.slate[600], bg: palet.garisHalus };
  return (
    <Sentuh
      role={modePilih ? 'checkbox' : 'button'}
      aria-label={`Usulan ${jenis} gardu ${gardu.kodeGardu ?? ''}, prioritas ${labelPrioritasUsulan(b)}`}
      aria-checked={modePilih ? dipilih : undefined}
      disabled={modePilih && !bisaPilih}
      gayaMati={gaya.mati}
      onPress={() => onKetuk(b)}
      style={[gaya.kartu, modePilih && dipilih && gaya.dipilih]}
    >
      {modePilih && <KotakCentang aktif={dipilih} />}
      <View style={gaya.isi}>
        <View style={gaya.baris}>
          <Text variant="label" warna="sekunder" numberOfLines={1} style={gaya.isi}>
            <Text variant="label" style={gaya.kode}>
              {gardu.kodeGardu ?? '—'}
            </Text>
            {` · ${letakUsulan(b)}`}
          </Text>
          <Lencana label={labelPrioritasUsulan(b)} warna={fg} style={{ backgroundColor: bg }} />
        </View>
        <Text variant="isi" numberOfLines={2}>
          <Text variant="isi" warna="sekunder">{`${jenis} · `}</Text>
          {pemicu.map(({ label }) => label).join(' · ')}
        </Text>
        <Text variant="keterangan" numberOfLines={2}>
          {gabungTeks(' · ', [sumberUkurUsulan(b), ...keterangan])}
        </Text>
      </View>
      {!modePilih && <ChevronRight size={18} color={palet.pudar} />}
    </Sentuh>
  );
});

const gayaKartu = buatGaya((palet) =>
  StyleSheet.create({
    kartu: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.lg,
      padding: spacing.lg,
      borderWidth: 1,
      borderRadius: radius.xl,
      borderColor: palet.garisKartu,
      backgroundColor: palet.permukaan,
    },
    dipilih: { borderColor: palet.aksen, backgroundColor: palet.aksenTint },
    mati: { opacity: 0.5 },
    isi: { flex: 1, gap: 2 },
    baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    kode: { fontWeight: '800', color: palet.teks },
  }),
);
