import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { PUTIH } from '@/shared/ui/warna';

import type { AksiPopup, MapMarker } from '../jenis';
import { warnaAman } from '../warna';
import { SentuhPopup } from './SentuhPopup';
import { TombolPopup } from './TombolPopup';
import { WARNA_AKSI, warnaKartu } from './warna';

const lengkap = (aksi: AksiPopup | null | undefined) => (aksi?.label && aksi.kind ? aksi : null);

/** How the way to the record's page is offered: the more other actions there are, the smaller. */
function modeDetail({ hideDetail, utama, tambahan }: { hideDetail?: boolean; utama: boolean; tambahan: boolean }) {
  if (hideDetail) return null;
  if (!utama) return 'penuh';
  return tambahan ? 'teks' : 'garis';
}

interface Props {
  marker: MapMarker;
  onDetail: () => void;
  /** Gets the action's kind. */
  onAksi: (kind: string) => void;
}

export function AksiMarker({ marker, onDetail, onAksi }: Props) {
  const warna = warnaKartu(useWarna());
  const utama = lengkap(marker.secondaryAction);
  const tambahan = lengkap(marker.extraAction);
  const detail = modeDetail({ hideDetail: marker.hideDetail, utama: !!utama, tambahan: !!tambahan });
  if (!utama && !tambahan && !detail) return null;

  return (
    <>
      <View style={gaya.baris}>
        {utama && (
          <TombolPopup
            label={`▶ ${utama.label}`}
            latar={warnaAman(utama.color) ?? WARNA_AKSI}
            teks={PUTIH}
            onPress={() => onAksi(utama.kind)}
          />
        )}
        {tambahan && (
          <TombolPopup
            label={tambahan.label}
            latar={warna.latar}
            latarTekan={warna.tekanLatar}
            teks={warna.teksTautan}
            tepi={warna.aksiGarisTepi}
            onPress={() => onAksi(tambahan.kind)}
          />
        )}
        {detail === 'penuh' && <TombolDetail onPress={onDetail} />}
        {detail === 'garis' && (
          <TombolPopup
            label="Detail →"
            sempit
            latar={warna.latar}
            latarTekan={warna.tekanLatar}
            teks={warna.garisTeks}
            tepi={warna.garisTepi}
            onPress={onDetail}
          />
        )}
      </View>
      {detail === 'teks' && (
        <SentuhPopup role="link" onPress={onDetail} style={gaya.tautan}>
          <Text style={[gaya.teksTautan, { color: warna.teksTautan }]}>Buka detail →</Text>
        </SentuhPopup>
      )}
    </>
  );
}

export function TombolDetail({ onPress }: { onPress: () => void }) {
  const warna = warnaKartu(useWarna());
  return (
    <TombolPopup
      label="Buka detail →"
      latar={warna.tautan}
      latarTekan={warna.tautanTekan}
      teks={PUTIH}
      onPress={onPress}
    />
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, marginTop: 10 },
  // Reaches to the card's edge, to be easy to hit.
  tautan: { alignSelf: 'center', paddingTop: 14, paddingBottom: 16, paddingHorizontal: 20, marginBottom: -10 },
  teksTautan: { fontSize: 11, lineHeight: 14, fontWeight: '600' },
});
