import Zap from 'lucide-react-native/icons/zap';
import { useState } from 'react';

import { FormSection, Keterangan } from '@/components/form/FormSection';
import { useAkurasiTitik } from '@/components/form/titik/use-akurasi-titik';
import { titikDariIsian } from '@/components/lokasi/isian-koordinat';
import { AsetGarduPickerSheet } from '@/features/gardu/bagian/AsetGarduPickerSheet';
import { PencarianGardu } from '@/features/gardu/bagian/PencarianGardu';
import { RingkasanGardu } from '@/features/gardu/bagian/RingkasanGardu';
import { lingkupUnit } from '@/features/gardu/form/isian';
import type { AsetGardu } from '@/features/gardu/rekaman';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { haversineDistanceMeters } from '@/shared/geo/jarak';
import { titikTerpakai, type Koordinat } from '@/shared/geo/koordinat';
import { useKeadaanLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';

import { pilihGardu, titikTerkunci, type GarduIsian, type IsianTemuan } from '../../form/isian';

interface BagianProps {
  form: Form<IsianTemuan>;
  lokasi: PenampungLokasi;
}

function jarakKeGardu({ latitude, longitude }: GarduIsian, titik: Koordinat | null): number | null {
  const diGardu = titikTerpakai(latitude, longitude);
  return titik && diGardu ? Math.round(haversineDistanceMeters(titik, diGardu)) : null;
}

/** The substation on which something was found. That of a stored finding stays. */
export function BagianGarduTemuan({ form, lokasi }: BagianProps) {
  const { gardu, titikSaran, tersimpan } = useValue(form, (isian) => ({
    gardu: isian.gardu,
    titikSaran: isian.titikSaran,
    tersimpan: isian.dimuat !== null,
  }));
  // Once it is the chosen substation's own, everything would count from there.
  const ketik = useValue(form, (isian) =>
    titikTerkunci(isian) ? null : titikDariIsian(isian.latitude, isian.longitude),
  );
  const accuracy = useAkurasiTitik({ form, lokasi });
  const { location, isLoading } = useKeadaanLokasi(lokasi);
  const lingkup = lingkupUnit(useAuth((state) => state.user));
  const [mengubah, setMengubah] = useState(false);
  const [mencari, setMencari] = useState(false);
  const titikForm = titikSaran ?? (ketik && { ...ketik, accuracy });
  const titik = titikForm ?? location;

  function pilih(dipilih: AsetGardu): void {
    setMencari(false);
    setMengubah(false);
    form.change((isian) => pilihGardu(dipilih, isian, titik));
  }

  if (tersimpan || (gardu && !mengubah)) {
    return (
      <FormSection Icon={Zap} title="Gardu" required>
        {gardu ? (
          <RingkasanGardu
            gardu={gardu}
            jarakMeter={tersimpan ? null : jarakKeGardu(gardu, titik)}
            onUbah={tersimpan ? undefined : () => setMengubah(true)}
          />
        ) : (
          <Keterangan>Gardu temuan ini tidak tercatat.</Keterangan>
        )}
      </FormSection>
    );
  }
  return (
    <FormSection Icon={Zap} title="Gardu" required>
      <PencarianGardu
        lingkup={lingkup}
        titik={titik}
        mencariTitik={isLoading}
        sumber={titikForm ? 'dari koordinat' : 'dari lokasi Anda'}
        sumberKosong="dari titik ini"
        garduAktifId={gardu?.id ?? null}
        onPilih={pilih}
        onCari={() => setMencari(true)}
        onBatal={() => setMengubah(false)}
      />
      <Keterangan>Wilayah, penyulang, dan koordinat diambil dari data aset gardu.</Keterangan>
      <AsetGarduPickerSheet {...lingkup} visible={mencari} onClose={() => setMencari(false)} onSelect={pilih} />
    </FormSection>
  );
}
