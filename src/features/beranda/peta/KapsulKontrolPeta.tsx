import Building2 from 'lucide-react-native/icons/building-2';
import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import Map from 'lucide-react-native/icons/map';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { spacing } from '@/shared/ui/token';

import { layerAktif } from '../lapisan/aset/opsi';
import type { LayerAset } from '../lapisan/aset/use-layer-aset';
import { KapsulLipat } from './KapsulLipat';
import { KapsulPeta, type ItemKapsul } from './KapsulPeta';
import type { KontrolPeta } from './kontrol';
import { PetunjukPerbesarTiang } from './PetunjukPerbesarTiang';

/** The buttons that open the asset layers and the kinds of map. */
export function tombolLapisan(
  { opsiAset, layerBoleh }: Pick<LayerAset, 'opsiAset' | 'layerBoleh'>,
  bukaLembar: (lembar: 'aset' | 'peta') => void,
): ItemKapsul[] {
  const aktif = layerAktif(opsiAset, layerBoleh).length;
  const buka = (lembar: 'aset' | 'peta') => () => bukaLembar(lembar);
  const jenisPeta = { key: 'peta', Icon: Map, label: 'Jenis peta', onPress: buka('peta') };
  if (opsiAset.length === 0) return [jenisPeta];
  return [{ key: 'aset', Icon: Building2, label: 'Layer aset', badge: aktif, onPress: buka('aset') }, jenisPeta];
}

export function tombolLokasi({
  lokasiSaya,
  mencariLokasi,
}: Pick<KontrolPeta, 'lokasiSaya' | 'mencariLokasi'>): ItemKapsul {
  return { key: 'lokasi', Icon: LocateFixed, label: 'Lokasi saya', onPress: lokasiSaya, memuat: mencariLokasi };
}

/** How many buttons the unfolded column has, of which so many are the caller's. */
export const jumlahTombolKapsulTerbuka = (kontrol: KontrolPeta, jumlahPintasan: number): number =>
  jumlahPintasan + tombolLapisan(kontrol.layer, kontrol.setLembar).length + 1;

interface KapsulKontrolPetaProps {
  kontrol: KontrolPeta;
  /** The caller's own buttons, which stand on top. */
  pintasan: readonly ItemKapsul[];
  terbuka: boolean;
  onAlih: () => void;
}

/** The map's buttons as one piece, for a screen that places them in its layout. */
export const KapsulKontrolPeta = memo(function KapsulKontrolPeta(props: KapsulKontrolPetaProps) {
  const { kontrol, pintasan, terbuka, onAlih } = props;
  return (
    <View pointerEvents="box-none" style={gaya.baris}>
      <PetunjukPerbesarTiang
        ref={kontrol.petunjukTiangRef}
        aktif={kontrol.tiangAktif}
        onPerbesar={kontrol.perbesarKeTiang}
      />
      <View pointerEvents="box-none" style={gaya.kolom}>
        <KapsulLipat
          items={[...pintasan, ...tombolLapisan(kontrol.layer, kontrol.setLembar)]}
          sisi="kanan"
          terbuka={terbuka}
          onAlih={onAlih}
        />
        <KapsulPeta items={[tombolLokasi(kontrol)]} sisi="kanan" />
      </View>
    </View>
  );
});

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'flex-end', gap: spacing.md },
  kolom: { gap: spacing.md },
});
