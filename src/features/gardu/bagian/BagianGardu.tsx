import { useCallback, useState } from 'react';

import { bantuanSalahPilih } from '@/components/laporan/form/salah-pilih';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import type { PenampungLokasi } from '@/shared/lokasi/penampung';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { lingkupForm, type IsianGardu } from '../form/isian';
import type { PilihGardu } from '../form/use-pilih-gardu';
import type { AsetGardu } from '../rekaman';
import { AsetGarduPickerSheet } from './AsetGarduPickerSheet';
import { KartuGarduForm } from './KartuGarduForm';

interface BagianGarduProps {
  form: Form<IsianGardu>;
  lokasi: PenampungLokasi;
  gardu: PilihGardu;
  /** Stands under the search button, and says what the report takes from the register. */
  catatan: string;
}

/** The section "Gardu" of a report's form, with the sheet in which the register is searched. */
export function BagianGardu({ form, lokasi, gardu, catatan }: BagianGarduProps) {
  const user = useAuth((state) => state.user);
  const terpilih = useValue(form, ({ asetGarduId, kodeGardu, garduSnapshot }) => ({
    asetGarduId,
    kodeGardu,
    garduSnapshot,
  }));
  const lingkup = useValue(form, (isian) => lingkupForm(user, isian));
  const [mengubah, setMengubah] = useState(false);
  const [mencari, setMencari] = useState(false);

  const pilih = useFungsiStabil((dipilih: AsetGardu) => {
    gardu.pilih(dipilih);
    setMencari(false);
    setMengubah(false);
  });
  const ubah = useCallback(() => setMengubah(true), []);
  const batalUbah = useCallback(() => setMengubah(false), []);
  const cari = useCallback(() => setMencari(true), []);
  const tutup = useCallback(() => setMencari(false), []);

  return (
    <>
      <KartuGarduForm
        {...terpilih}
        {...lingkup}
        penampung={lokasi}
        terkunci={gardu.kunci}
        bantuan={gardu.kunci && form.opening.kind === 'edit' ? bantuanSalahPilih('gardu') : undefined}
        ubahGardu={mengubah}
        catatan={catatan}
        onPilihBaris={pilih}
        onUbah={ubah}
        onBatalUbah={batalUbah}
        onCari={cari}
      />
      <AsetGarduPickerSheet {...lingkup} visible={mencari} judul="Pilih Aset Gardu" onClose={tutup} onSelect={pilih} />
    </>
  );
}
