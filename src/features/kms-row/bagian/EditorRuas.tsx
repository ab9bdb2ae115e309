import Route from 'lucide-react-native/icons/route';

import { CariSegmen } from '@/components/form/CariSegmen';
import { TombolTambahDaftar } from '@/components/form/DaftarBaris';
import { FormSection } from '@/components/form/FormSection';
import { batasUlp } from '@/components/laporan/form/wilayah';
import { RecentWilayahPicker } from '@/components/wilayah/RecentWilayahPicker';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import type { Form } from '@/shared/form/form';
import { useFormState, useValue } from '@/shared/form/use-form';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { stripUlpPrefix } from '@/shared/wilayah/scope';
import type { SegmenWilayah } from '@/shared/wilayah/segmen';
import type { WilayahEntry } from '@/shared/wilayah/wilayah-memory';

import { realisasiIsian, type IsianKms } from '../form/isian';
import { useCekRuasKms } from '../form/use-cek-ruas';
import { indeksDuplikat, MAKS_RUAS_KMS, ruasKosong, tambahkanSegmen, type Ruas, type RuasForm } from '../ruas';
import { BarisRuas } from './BarisRuas';

/** Takes a search hit or a remembered area into the rows, or says why not. A report without a ULP takes the segment's. */
function pilihSegmen(form: Form<IsianKms>, pilihan: SegmenWilayah): void {
  const { ulp, ruas: lama } = form.read();
  if (ulp && stripUlpPrefix(ulp) !== stripUlpPrefix(pilihan.ulp)) {
    return showDialog('Beda ULP', `Segmen ${pilihan.segmen} ada di ULP ${pilihan.ulp}, bukan ULP laporan ini.`);
  }
  const { ruas, hasil } = tambahkanSegmen(lama, pilihan);
  if (hasil === 'kembar') showDialog('Segmen sudah ada', `Segmen ${pilihan.segmen} sudah tercantum di laporan ini.`);
  else if (hasil === 'penuh') showDialog('Daftar penuh', `Paling banyak ${MAKS_RUAS_KMS} segmen per laporan.`);
  else form.change({ ruas, ...(!ulp && { up3: pilihan.up3, ulp: pilihan.ulp }) });
}

function buangRuas(form: Form<IsianKms>, { key }: RuasForm): void {
  form.change(({ ruas }) => ({ ruas: ruas.filter((baris) => baris.key !== key) }));
}

function hapusRuas(form: Form<IsianKms>, baris: RuasForm): void {
  if (!baris.segmen) return buangRuas(form, baris);
  showDialog('Hapus segmen?', `${baris.segmen} dibuang dari laporan ini.`, [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Hapus', kind: 'destructive', onPress: () => buangRuas(form, baris) },
  ]);
}

/** The segments that a report covers, with what the server knows of each. */
export function EditorRuas({ form, recent }: { form: Form<IsianKms>; recent: readonly WilayahEntry[] }) {
  const { tanggal, up3, ulp, ruas, realisasiKms } = useValue(form, (isian) => ({
    tanggal: isian.tanggal,
    up3: isian.up3,
    ulp: isian.ulp,
    ruas: isian.ruas,
    realisasiKms: realisasiIsian(isian),
  }));
  const kecualiId = form.opening.kind === 'edit' ? form.opening.id : null;
  const aktif = useFormState(form, ({ status }) => status === 'filling');
  const info = useCekRuasKms({ tanggal, ulp, kecualiId, realisasiKms, ruas, aktif });
  const ulpSendiri = batasUlp(useUlpScope());
  const duplikat = indeksDuplikat(ruas);
  const penuh = ruas.length >= MAKS_RUAS_KMS;

  const pilih = (pilihan: SegmenWilayah) => {
    pilihSegmen(form, pilihan);
    // A new report begins with the last one's segment. It stays beside the one that is picked, which comes in below the screen's edge.
    const [awal, baru] = form.read().ruas;
    if (form.opening.kind !== 'edit' && ruas.length === 1 && awal && baru && awal.segmen === recent[0]?.segmen) {
      // A question that speaks of deleting sounds as if it were about what has just been entered.
      showDialog(`Hanya ${baru.segmen}?`, `Segmen ${awal.segmen} dari laporan terakhir Anda juga tercantum.`, [
        { label: 'Dua-duanya', kind: 'cancel' },
        { label: 'Ya, hanya itu', onPress: () => buangRuas(form, awal) },
      ]);
    }
  };
  const ubah = (key: string, baru: Ruas) =>
    form.change((lama) => ({ ruas: lama.ruas.map((baris) => (baris.key === key ? { key, ...baru } : baris)) }));

  return (
    <FormSection Icon={Route} title="Segmen" required>
      <CariSegmen batasUlp={ulp || ulpSendiri} onPick={pilih} />
      <RecentWilayahPicker
        recent={recent.filter((satu) => !ulp || stripUlpPrefix(satu.ulp) === stripUlpPrefix(ulp))}
        activeIndex={null}
        onPick={pilih}
      />
      {ruas.map((baris, index) => (
        <BarisRuas
          key={baris.key}
          nomor={index + 1}
          ruas={baris}
          unit={{ up3, ulp }}
          duplikat={duplikat.has(index)}
          info={info(baris)}
          onUbah={(baru) => ubah(baris.key, baru)}
          onHapus={ruas.length > 1 ? () => hapusRuas(form, baris) : undefined}
        />
      ))}
      <TombolTambahDaftar
        label={penuh ? `Maksimal ${MAKS_RUAS_KMS} segmen` : 'Tambah segmen'}
        disabled={penuh || !ulp}
        onPress={() => form.change((lama) => ({ ruas: [...lama.ruas, ruasKosong()] }))}
      />
    </FormSection>
  );
}
