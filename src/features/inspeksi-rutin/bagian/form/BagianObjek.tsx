import Zap from 'lucide-react-native/icons/zap';
import { memo, useEffect, useMemo, useState } from 'react';

import { FormSection } from '@/components/form/FormSection';
import { PilihanSegmen } from '@/components/form/PilihanSegmen';
import { jarakTitikMeter } from '@/features/gardu/aturan/terdekat';
import { AsetGarduPickerSheet } from '@/features/gardu/bagian/AsetGarduPickerSheet';
import { PencarianGardu } from '@/features/gardu/bagian/PencarianGardu';
import { RingkasanGardu } from '@/features/gardu/bagian/RingkasanGardu';
import { useGarduDetailPS } from '@/features/gardu/data/replika';
import { lingkupUnit } from '@/features/gardu/form/isian';
import type { AsetGardu } from '@/features/gardu/rekaman';
import type { GarduIsian } from '@/features/temuan/form/isian';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { teksJarak } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';
import { useKeadaanLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { Text } from '@/shared/ui/Text';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { AMBANG_DEKAT_GARDU_M } from '../../aturan/teks-hasil';
import { kondisiHasil, terisi, type IsianHasil } from '../../form/isian';

type Objek = IsianHasil['objek'];

const OBJEK: readonly Objek[] = ['JARINGAN', 'GARDU'];
const LABEL_OBJEK: Readonly<Record<Objek, string>> = { JARINGAN: 'Jaringan', GARDU: 'Gardu' };

interface BagianObjekProps {
  form: Form<IsianHasil>;
  lokasi: PenampungLokasi;
}

/** What an older result is about. Substations now have inspections of their own. */
export const BagianObjek = memo(function BagianObjek({ form, lokasi }: BagianObjekProps) {
  const objek = useValue(form, (isian) => isian.objek);
  if (form.read().sasaran.asal?.objek !== 'GARDU') return null;

  function gantiObjek(baru: Objek): void {
    const isian = form.read();
    if (baru === isian.objek) return;
    // The kinds of finding of one don't fit the other.
    const pindah = () => form.change({ objek: baru, items: [], ...(baru === 'JARINGAN' && { gardu: null }) });
    if (kondisiHasil(isian) !== 'TEMUAN' || !isian.items.some(terisi)) return pindah();
    const judul = `Ganti ke temuan ${LABEL_OBJEK[baru].toLowerCase()}?`;
    showDialog(judul, 'Item temuan yang sudah diisi akan dikosongkan.', [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Ganti', onPress: pindah },
    ]);
  }

  return (
    <FormSection
      Icon={Zap}
      title="Yang diperiksa"
      required
      description="Hasil gardu lama — gardu kini dicatat di menu Inspeksi Gardu."
    >
      <PilihanSegmen
        aria-label="Yang diperiksa"
        lebar="100%"
        options={OBJEK}
        value={objek}
        renderLabel={(opsi) => LABEL_OBJEK[opsi]}
        onChange={gantiObjek}
      />
      {objek === 'GARDU' && <GarduHasil form={form} lokasi={lokasi} />}
    </FormSection>
  );
});

const ringkas = ({ id, kodeGardu, ulp, penyulang, zona, alamat, latitude, longitude }: AsetGardu): GarduIsian => ({
  id,
  kodeGardu,
  ulp,
  penyulang,
  zona,
  alamat,
  latitude,
  longitude,
});

/** Completes the stored substation, of which the result has only the code. */
function useLengkapiGardu(form: Form<IsianHasil>, gardu: GarduIsian | null): void {
  const belumLengkap = gardu !== null && gardu.latitude === null;
  const { data } = useGarduDetailPS(belumLengkap ? gardu.id : null);
  useEffect(() => {
    if (data && form.getState().status === 'filling') {
      form.fill((isian) => (isian.gardu?.id === data.id ? { gardu: ringkas(data) } : {}));
    }
  }, [form, data]);
}

function GarduHasil({ form, lokasi }: BagianObjekProps) {
  const { gardu, titik } = useValue(form, (isian) => ({ gardu: isian.gardu, titik: isian.titik.lokasi }));
  const { location, isLoading } = useKeadaanLokasi(lokasi);
  const user = useAuth((state) => state.user);
  const { up3, ulp } = form.read().sasaran;
  const lingkup = useMemo(() => lingkupUnit(user, { up3, ulp }), [user, up3, ulp]);
  const [mengubah, setMengubah] = useState(false);
  const [mencari, setMencari] = useState(false);
  useLengkapiGardu(form, gardu);
  const pilih = useFungsiStabil((dipilih: AsetGardu) => {
    form.change({ gardu: ringkas(dipilih) });
    setMencari(false);
    setMengubah(false);
  });
  const asal = titik ?? location;
  return (
    <>
      {gardu && !mengubah ? (
        <Terpilih gardu={gardu} asal={asal} onUbah={() => setMengubah(true)} />
      ) : (
        <PencarianGardu
          lingkup={lingkup}
          titik={asal}
          mencariTitik={isLoading}
          sumber={titik ? 'dari titik hasil' : 'dari lokasi Anda'}
          sumberKosong="dari titik ini"
          garduAktifId={gardu?.id ?? null}
          onPilih={pilih}
          onCari={() => setMencari(true)}
          onBatal={() => setMengubah(false)}
        />
      )}
      <AsetGarduPickerSheet {...lingkup} visible={mencari} onClose={() => setMencari(false)} onSelect={pilih} />
    </>
  );
}

function Terpilih({ gardu, asal, onUbah }: { gardu: GarduIsian; asal: Koordinat | null; onUbah: () => void }) {
  const { latitude, longitude } = gardu;
  const terukur = asal && latitude !== null && longitude !== null;
  const jarak = terukur ? Math.round(jarakTitikMeter(asal, { latitude, longitude })) : null;
  return (
    <>
      <RingkasanGardu gardu={gardu} jarakMeter={jarak} onUbah={onUbah} />
      {jarak !== null && jarak > AMBANG_DEKAT_GARDU_M && (
        <Text variant="keterangan" warna="pendingTeks">
          {`Titik hasil ${teksJarak(jarak)} dari gardu ini — pastikan gardunya benar.`}
        </Text>
      )}
    </>
  );
}
