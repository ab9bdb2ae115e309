import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import { LABEL_TAHAP_WO, TAHAP_WO, tahapanStatusWo, type StatusWo } from '../status';

const SISI_TITIK = 18;

/** How far a work order is, as three steps on a line. A status that isn't known draws nothing. */
export function TahapanWo({ status }: { status: StatusWo }) {
  const palet = useWarna();
  const gaya = gayaTahap(palet);
  const posisi = tahapanStatusWo(status);
  if (!posisi) return null;
  const { aktif, keadaan, catatan } = posisi;
  const warna = keadaan === 'normal' ? palet.aksen : palet.bahaya;
  return (
    <View
      accessible
      role="progressbar"
      aria-valuemin={1}
      aria-valuemax={TAHAP_WO.length}
      aria-valuenow={aktif + 1}
      aria-label={`Tahap ${gabungTeks(' — ', [LABEL_TAHAP_WO[TAHAP_WO[aktif]], catatan])}`}
      style={gaya.tahapan}
    >
      <View style={gaya.deret}>
        {TAHAP_WO.map((tahap, ke) => {
          const sampai = ke === aktif;
          const lewat = ke < aktif || (sampai && tahap === 'CLOSED');
          return (
            <View key={tahap} style={gaya.sel}>
              <View style={gaya.jalur}>
                <View style={[gaya.garis, ke === 0 ? gaya.tanpaGaris : ke <= aktif && gaya.terisi]} />
                <View
                  style={[gaya.titik, lewat ? gaya.titikLewat : sampai && [gaya.titikKini, { borderColor: warna }]]}
                >
                  {lewat && <Check size={12} strokeWidth={3} color={palet.teksDiAksen} />}
                </View>
                <View style={[gaya.garis, ke === TAHAP_WO.length - 1 ? gaya.tanpaGaris : ke < aktif && gaya.terisi]} />
              </View>
              <Text variant="keterangan" numberOfLines={1} style={sampai && [gaya.labelKini, { color: warna }]}>
                {LABEL_TAHAP_WO[tahap]}
              </Text>
            </View>
          );
        })}
      </View>
      {catatan && (
        <Text variant="keterangan" style={[gaya.catatan, { color: warna }]}>
          {catatan}
        </Text>
      )}
    </View>
  );
}

const gayaTahap = buatGaya((palet) =>
  StyleSheet.create({
    tahapan: { gap: spacing.sm },
    deret: { flexDirection: 'row' },
    sel: { flex: 1, alignItems: 'center', gap: spacing.xs },
    jalur: { flexDirection: 'row', alignItems: 'center', alignSelf: 'stretch' },
    garis: { flex: 1, height: 3, backgroundColor: palet.slate[300] },
    tanpaGaris: { backgroundColor: 'transparent' },
    terisi: { backgroundColor: palet.aksenIsi },
    titik: {
      width: SISI_TITIK,
      height: SISI_TITIK,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 2,
      borderRadius: radius.full,
      borderColor: palet.slate[300],
      backgroundColor: palet.permukaan,
    },
    titikLewat: { borderWidth: 0, backgroundColor: palet.aksenIsi },
    titikKini: { borderWidth: 4 },
    labelKini: { fontWeight: '800' },
    catatan: { textAlign: 'center', fontWeight: '700' },
  }),
);
