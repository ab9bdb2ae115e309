import Building from 'lucide-react-native/icons/building';
import { useState } from 'react';

import { FormSection, Keterangan } from '@/components/form/FormSection';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { useLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';
import { gabungTeks, teksTerisi } from '@/shared/util/teks';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { lingkupForm, type IsianGardu } from '../form/isian';
import type { PilihGardu } from '../form/use-pilih-gardu';
import type { AsetGardu } from '../rekaman';
import { AsetGarduPickerSheet } from './AsetGarduPickerSheet';
import { PencarianGardu, type PencarianGarduProps } from './PencarianGardu';
import { RingkasanGardu } from './RingkasanGardu';

interface KartuGarduFormProps {
  form: Form<IsianGardu>;
  lokasi: PenampungLokasi;
  gardu: PilihGardu;
  /** Stands under the search button, and says what the report takes from the register. */
  catatan: string;
}

/** The section "Gardu" of a report's form, with the sheet in which the register is searched. */
export function KartuGarduForm({ form, lokasi, gardu, catatan }: KartuGarduFormProps) {
  const user = useAuth((state) => state.user);
  const asetGarduId = useValue(form, (isian) => isian.asetGarduId);
  const lingkup = useValue(form, (isian) => lingkupForm(user, isian));
  const [mengubah, setMengubah] = useState(false);
  const [mencari, setMencari] = useState(false);
  const pilih = useFungsiStabil((dipilih: AsetGardu) => {
    gardu.pilih(dipilih);
    setMencari(false);
    setMengubah(false);
  });
  const tutup = useFungsiStabil(() => setMencari(false));

  return (
    <>
      <FormSection Icon={Building} title="Gardu" required>
        {asetGarduId && (gardu.kunci || !mengubah) ? (
          <Terpilih form={form} terkunci={gardu.kunci} onUbah={() => setMengubah(true)} />
        ) : (
          <>
            <DiSekitar
              lokasi={lokasi}
              lingkup={lingkup}
              garduAktifId={asetGarduId}
              onPilih={pilih}
              onCari={() => setMencari(true)}
              onBatal={() => setMengubah(false)}
            />
            <Keterangan>{catatan}</Keterangan>
          </>
        )}
      </FormSection>
      <AsetGarduPickerSheet {...lingkup} visible={mencari} judul="Pilih Aset Gardu" onClose={tutup} onSelect={pilih} />
    </>
  );
}

interface TerpilihProps {
  form: Form<IsianGardu>;
  terkunci: string | undefined;
  onUbah: () => void;
}

function Terpilih({ form, ...kunci }: TerpilihProps) {
  const { kodeGardu, garduSnapshot } = useValue(form, (isian) => ({
    kodeGardu: isian.kodeGardu,
    garduSnapshot: isian.garduSnapshot,
  }));
  const { ulp, penyulang, zona, alamat, kapasitas, fasa } = garduSnapshot ?? {};
  return (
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
      {...kunci}
    />
  );
}

type DiSekitarProps = Omit<PencarianGarduProps, 'titik' | 'mencariTitik' | 'sumber'> & { lokasi: PenampungLokasi };

/** The only part that is drawn anew while the phone moves. */
function DiSekitar({ lokasi, ...pencarian }: DiSekitarProps) {
  return <PencarianGardu {...pencarian} titik={useLokasi(lokasi)} mencariTitik sumber="dari lokasi Anda" />;
}
