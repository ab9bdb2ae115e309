import Search from 'lucide-react-native/icons/search';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Keterangan } from '@/components/form/FormSection';
import type { Koordinat } from '@/shared/geo/koordinat';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { RADIUS_SARAN_GARDU_METER } from '../aturan/terdekat';
import { BELUM_ADA_GARDU, useAdaGardu, useGarduTerdekat, type LingkupGardu } from '../data/pilihan';
import type { AsetGardu } from '../rekaman';
import { SaranGarduTerdekat } from './SaranGarduTerdekat';

interface PencarianGarduProps {
  /** The substations that may be chosen. */
  lingkup: LingkupGardu;
  /** The point around which substations are suggested, with its accuracy if it is the phone's. */
  titik: (Koordinat & { accuracy?: number | null }) | null;
  /** There is no point yet, but there may be one soon. */
  mencariTitik: boolean;
  /** Says where the point comes from, such as "dari lokasi Anda". */
  sumber: string;
  /** The end of the sentence that no substation stands near the point. Without it nothing says so. */
  sumberKosong?: string;
  /** The substation that the user is changing. With one, the search can be cancelled. */
  garduAktifId: string | null;
  /** A suggestion was tapped. It is the same record that the picker hands over. */
  onPilih: (gardu: AsetGardu) => void;
  /** The form opens its picker. */
  onCari: () => void;
  onBatal: () => void;
  /** Further buttons beside the one that searches, such as one for the map. */
  children?: ReactNode;
}

/** Where a form's substation is chosen: suggestions around a point, and the button that opens the picker. */
export function PencarianGardu(props: PencarianGarduProps) {
  const { lingkup, titik, mencariTitik, sumber, sumberKosong, garduAktifId, onPilih, onCari, onBatal, children } =
    props;
  const { saran, isLoading } = useGarduTerdekat(titik, lingkup);
  const takAda = !!sumberKosong && titik !== null && !isLoading && saran.length === 0;
  const adaData = useAdaGardu(lingkup, { enabled: takAda });
  return (
    <>
      <SaranGarduTerdekat
        saran={saran}
        mencariLokasi={!titik && mencariTitik}
        akurasiMeter={titik?.accuracy ?? null}
        garduAktifId={garduAktifId}
        sumber={sumber}
        onPick={onPilih}
      />
      {adaData === null ? null : (
        <Keterangan>
          {adaData ? `Tidak ada gardu dalam ${RADIUS_SARAN_GARDU_METER / 1000} km ${sumberKosong}.` : BELUM_ADA_GARDU}
        </Keterangan>
      )}
      <View style={gaya.tombol}>
        <Tombol
          rupa="lembut"
          Icon={Search}
          label={saran.length > 0 ? 'Cari gardu lain' : 'Cari gardu'}
          onPress={onCari}
          style={gaya.penuh}
        />
        {children}
        {garduAktifId ? <Tombol rupa="polos" nada="netral" label="Batal" onPress={onBatal} /> : null}
      </View>
    </>
  );
}

const gaya = StyleSheet.create({
  tombol: { flexDirection: 'row', gap: spacing.md },
  // On a small phone a second button beside it leaves no more room than the labels need.
  penuh: { flexGrow: 1, flexShrink: 1, paddingHorizontal: spacing.md },
});
