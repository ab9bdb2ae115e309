import { router } from 'expo-router';
import Building from 'lucide-react-native/icons/building';
import { memo } from 'react';
import { StyleSheet } from 'react-native';

import { JudulBaris, KerangkaBaris, LajurBaris, TeksKecil, TeksStatus } from '@/components/daftar/Baris';
import { KartuGrid, ThumbBox } from '@/components/daftar/KartuGrid';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { STATUS_GARDU_COLOR } from '@/shared/schemas/warna';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';
import { gabungTeks, toProperCase } from '@/shared/util/teks';

import type { BebanBaris } from '../../aturan/beban';
import { TEKS_TANPA_PENGUKURAN } from '../../aturan/pengukuran';
import { kalkulasiBaris, type AngkaBaris } from '../../aturan/rekap';
import type { BacaanPengukuran } from '../../data/pengukuran';
import { pickGarduThumbnail, resolveAsetGarduFotoUrl } from '../../foto';
import type { GarduEviden, LocalGardu } from '../../rekaman';
import { TeksBerwarna } from '../TeksBerwarna';

interface KartuProps {
  gardu: LocalGardu;
  puncak: BebanBaris | undefined;
  pengukuran: BacaanPengukuran;
  /** The photos of the replica's own table, which hold over those in the record. */
  eviden: readonly GarduEviden[] | undefined;
}

function alamatFoto({ gardu, eviden }: KartuProps, lebar: number): string | null {
  const foto = pickGarduThumbnail(eviden ?? gardu.eviden);
  return foto && fotoKecil(resolveAsetGarduFotoUrl({ asetGarduId: gardu.id, index: 0, ...foto }), lebar);
}

const buka = ({ id }: LocalGardu) => router.push({ pathname: '/gardu/[id]', params: { id } });

const teksUnit = ({ ulp, segmen }: LocalGardu) => gabungTeks(' · ', [ulp, segmen]) || '—';

const teksKapasitas = ({ kapasitas }: LocalGardu) => (kapasitas === null ? '' : `${kapasitas} kVA`);

export const GarduCard = memo(function GarduCard(props: KartuProps) {
  const { gardu, puncak, pengukuran } = props;
  const { beban, tegangan, unbalance } = kalkulasiBaris(gardu, puncak);
  return (
    <KerangkaBaris foto={<ThumbBox uri={alamatFoto(props, 42)} Icon={Building} />} onPress={() => buka(gardu)}>
      <LajurBaris kanan={<StatusGardu status={gardu.statusGardu} />}>
        <JudulBaris lanjutan={gardu.alamat}>{gardu.kodeGardu}</JudulBaris>
      </LajurBaris>
      <LajurBaris kanan={<TeksKecil>{teksKapasitas(gardu)}</TeksKecil>}>
        <Text warna="sekunder" numberOfLines={1} style={gaya.beban}>
          {beban || tegangan ? (
            <Angka kiri={beban} kanan={tegangan} />
          ) : (
            <Text warna="redup">{TEKS_TANPA_PENGUKURAN[pengukuran]}</Text>
          )}
        </Text>
      </LajurBaris>
      <LajurBaris
        kanan={
          unbalance && (
            <TeksKecil>
              <Angka kiri={unbalance} />
            </TeksKecil>
          )
        }
      >
        <TeksKecil>{teksUnit(gardu)}</TeksKecil>
      </LajurBaris>
    </KerangkaBaris>
  );
});

export const GarduGrid = memo(function GarduGrid(props: KartuProps) {
  const { gardu, puncak, pengukuran } = props;
  const { beban, tegangan, unbalance } = kalkulasiBaris(gardu, puncak);
  return (
    <KartuGrid
      uri={alamatFoto(props, 180)}
      judul={gardu.kodeGardu}
      keterangan={gardu.alamat || teksUnit(gardu)}
      tambahan={
        <>
          <TeksKecil>{beban ? <Angka kiri={beban} /> : TEKS_TANPA_PENGUKURAN[pengukuran]}</TeksKecil>
          {(tegangan || unbalance) && (
            <TeksKecil>
              <Angka kiri={tegangan} kanan={unbalance} />
            </TeksKecil>
          )}
        </>
      }
      status={<StatusGardu status={gardu.statusGardu} />}
      jam={teksKapasitas(gardu)}
      onPress={() => buka(gardu)}
    />
  );
});

/** Up to two figures in one line of text, each in its category's colour. */
function Angka({ kiri, kanan }: { kiri: AngkaBaris | null; kanan?: AngkaBaris | null }) {
  return (
    <>
      {kiri && <TeksBerwarna color={kiri.warna}>{kiri.teks}</TeksBerwarna>}
      {kiri && kanan && ' · '}
      {kanan && <TeksBerwarna color={kanan.warna}>{kanan.teks}</TeksBerwarna>}
    </>
  );
}

function StatusGardu({ status }: { status: string | null }) {
  const { pudar } = useWarna();
  return status ? <TeksStatus label={toProperCase(status)} warna={STATUS_GARDU_COLOR[status] ?? pudar} /> : null;
}

// Smaller than `TeksBaris`, so that load and voltage fit beside the capacity on a narrow phone.
const gaya = StyleSheet.create({ beban: { fontSize: fontSize.xs, lineHeight: 18 } });
