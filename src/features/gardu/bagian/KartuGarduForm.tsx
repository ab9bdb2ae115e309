import Building from 'lucide-react-native/icons/building';
import { memo } from 'react';

import { FormSection, Keterangan } from '@/components/form/FormSection';
import { useLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';
import type { PlainObject } from '@/shared/util/json';
import { gabungTeks, teksTerisi } from '@/shared/util/teks';

import type { LingkupGardu } from '../data/pilihan';
import type { AsetGardu } from '../rekaman';
import { PencarianGardu } from './PencarianGardu';
import { RingkasanGardu } from './RingkasanGardu';

export interface KartuGarduFormProps extends LingkupGardu {
  /** The form's position feeds the suggestions. */
  penampung: PenampungLokasi;
  asetGarduId: string | null;
  kodeGardu: string;
  garduSnapshot: PlainObject | null;
  /** Why the chosen substation can't be changed. */
  terkunci: string | undefined;
  /** Stands under a substation that can't be changed, and says what helps if it is the wrong one. */
  bantuan?: string;
  /** The user is changing the chosen substation. */
  ubahGardu: boolean;
  /** Stands under the search button. */
  catatan: string;
  /** A suggestion was tapped. It is the same record that the picker hands over. */
  onPilihBaris: (gardu: AsetGardu) => void;
  onUbah: () => void;
  onBatalUbah: () => void;
  /** The form opens its picker. */
  onCari: () => void;
}

/** The section in which a report's substation is chosen. The form holds all state; keep its callbacks stable. */
export const KartuGarduForm = memo(function KartuGarduForm(props: KartuGarduFormProps) {
  const { asetGarduId, terkunci, ubahGardu } = props;
  return (
    <FormSection Icon={Building} title="Gardu" required>
      {asetGarduId && (terkunci || !ubahGardu) ? <Terpilih {...props} /> : <Mencari {...props} />}
    </FormSection>
  );
});

function Terpilih({ kodeGardu, garduSnapshot, terkunci, bantuan, onUbah }: KartuGarduFormProps) {
  const { ulp, penyulang, zona, alamat, kapasitas, fasa } = garduSnapshot ?? {};
  return (
    <>
      <RingkasanGardu
        gardu={{
          kodeGardu,
          ulp: teksTerisi(ulp),
          penyulang: teksTerisi(penyulang),
          zona: teksTerisi(zona),
          alamat: teksTerisi(alamat),
        }}
        keterangan={gabungTeks(' · ', [
          typeof kapasitas === 'number' && `${kapasitas} kVA`,
          typeof fasa === 'number' && `${fasa} fasa`,
        ])}
        terkunci={terkunci}
        onUbah={onUbah}
      />
      {bantuan && <Keterangan>{bantuan}</Keterangan>}
    </>
  );
}

function Mencari(props: KartuGarduFormProps) {
  const { penampung, asetGarduId, catatan, onPilihBaris, onBatalUbah, onCari } = props;
  const lokasi = useLokasi(penampung);
  return (
    <>
      <PencarianGardu
        lingkup={props}
        titik={lokasi}
        mencariTitik
        sumber="dari lokasi Anda"
        garduAktifId={asetGarduId}
        onPilih={onPilihBaris}
        onCari={onCari}
        onBatal={onBatalUbah}
      />
      <Keterangan>{catatan}</Keterangan>
    </>
  );
}
