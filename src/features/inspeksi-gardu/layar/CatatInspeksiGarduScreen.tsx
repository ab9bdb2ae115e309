import Save from 'lucide-react-native/icons/save';
import { useMemo } from 'react';

import { kabarkanBulanLain } from '@/components/daftar/bulan-lain';
import { LapisanFoto } from '@/components/form/foto/LapisanFoto';
import { LayarForm, type TeksForm } from '@/components/form/layar/LayarForm';
import { useKeluar } from '@/components/form/layar/use-keluar';
import { useAmbangForm } from '@/features/inspeksi-rutin/form/use-ambang-form';
import { useAuth } from '@/shared/auth/store';
import type { Opening } from '@/shared/form/opening';
import { useForm, useFormState } from '@/shared/form/use-form';
import { useLeftover, useLeftoverOpening } from '@/shared/form/use-leftover';
import { useSubmit } from '@/shared/form/use-submit';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { failureMessage } from '@/shared/monitoring/log';
import { JudulLayar } from '@/shared/ui/header/JudulLayar';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { hariWita, todayWita } from '@/shared/util/wita';

import { alamatDaftarInspeksi } from '../alamat';
import { BagianDaftarPeriksa } from '../bagian/BagianDaftarPeriksa';
import { BagianGarduInspeksi } from '../bagian/BagianGarduInspeksi';
import { BagianAlasan, BagianCatatanInspeksi, BagianTanggalInspeksi } from '../bagian/BagianTeks';
import { DRAF_INSPEKSI, drafCocok, pokokDraf } from '../form/draf';
import { isianBaru, type IsianInspeksi } from '../form/isian';
import { alasanBelum, isianKotor } from '../form/periksa';
import { useGarduRegister } from '../form/use-gardu-register';
import { useMuatKoreksi } from '../form/use-koreksi';
import { simpanInspeksi } from '../kirim/simpan';
import { LABEL_KOMPONEN, uraiGrupFoto } from '../komponen';
import { judulModul, type Tier } from '../rekaman';

const TAK_DITEMUKAN = { pesan: 'Laporan tidak ditemukan — buka lagi saat online.' };

const TEKS: TeksForm<IsianInspeksi> = {
  kirim: 'Simpan laporan',
  IkonKirim: Save,
  kirimEdit: 'Simpan koreksi',
  judulEdit: 'Koreksi Inspeksi Gardu',
  awalanAlasan: 'Belum bisa disimpan: ',
  halangan: { offline: TAK_DITEMUKAN, gagal: TAK_DITEMUKAN },
};

const MODUL = 'inspeksi-gardu-laporan';

const namaFoto = (tempat: string) => {
  const { komponen } = uraiGrupFoto(tempat) ?? {};
  return komponen ? `komponen ${LABEL_KOMPONEN[komponen]}` : tempat;
};

interface Props {
  opening: Opening;
  /** The tier of a new inspection. A correction keeps that of its record. */
  tier: Tier;
  /** The substation to begin with; empty for none. */
  asetGarduId: string;
}

/** Records an inspection of a substation, or corrects one. Nothing in it waits for a signal. */
export function CatatInspeksiGarduScreen(props: Props) {
  const bukaan = useLeftoverOpening(props.opening, 'inspeksi-gardu', {
    fits: drafCocok(props.tier, props.asetGarduId),
    subjectOf: pokokDraf,
    // On the same day, whoever opens the form for a substation is back at what he has left there.
    isMeant: ({ savedAt }) => props.asetGarduId !== '' && hariWita(savedAt) === todayWita(),
  });
  return bukaan ? <FormInspeksi {...props} opening={bukaan} /> : <KeadaanMemuat />;
}

function FormInspeksi({ opening, tier: tierAwal, asetGarduId }: Props) {
  const form = useForm(opening, () => isianBaru(tierAwal, todayWita()));
  useLeftover(form, 'inspeksi-gardu', DRAF_INSPEKSI);
  const { tier, koreksi } = useFormState(form, ({ values }) => ({ tier: values.tier, koreksi: values.koreksi }));
  const lokasi = usePenampungLokasi();
  const muat = useMuatKoreksi(form);
  const { beton } = useGarduRegister(form, asetGarduId);
  const { sumber: sumberAmbang } = useAmbangForm(form, tier === 2);
  const hariIni = useHariIniWita();
  const keluar = useKeluar(form, {
    rute: MODUL,
    daftar: alamatDaftarInspeksi(tier),
    kotor: (isian) => isianKotor(isian, hariIni),
  });

  const kirim = useSubmit(form, {
    check: (isian) => alasanBelum(isian, todayWita()),
    save: (isian, asal) =>
      simpanInspeksi(isian, { asal, lokasi: lokasi.get().terakhir, petugas: useAuth.getState().user }),
    describe: (failure) => failureMessage(failure) || 'Laporan gagal disimpan.',
    done: (_, { gardu, tanggalInspeksi }) =>
      keluar.selesai(
        koreksi
          ? `Koreksi ${koreksi.laporan.idLaporan || 'laporan'} mengantre`
          : `Inspeksi gardu ${gardu?.kodeGardu} tersimpan`,
        () => {
          keluar.kembali();
          if (!koreksi) kabarkanBulanLain('Laporan tersimpan', 'Inspeksi gardu', tanggalInspeksi);
        },
      ),
  });

  const teks = useMemo(
    () => (koreksi ? { ...TEKS, judulEdit: `Koreksi ${koreksi.laporan.idLaporan || 'laporan'}` } : TEKS),
    [koreksi],
  );
  return (
    <>
      {opening.kind !== 'edit' && <JudulLayar judul={`Catat ${judulModul(tier)}`} />}
      <LayarForm
        form={form}
        muat={muat}
        kirim={kirim}
        keluar={keluar}
        teks={teks}
        modul={MODUL}
        lapisan={<LapisanFoto form={form} lokasi={lokasi} namaFoto={namaFoto} />}
      >
        <BagianTanggalInspeksi form={form} />
        <BagianGarduInspeksi form={form} lokasi={lokasi} />
        <BagianDaftarPeriksa form={form} sumberAmbang={sumberAmbang} beton={beton} />
        <BagianCatatanInspeksi form={form} />
        <BagianAlasan form={form} />
      </LayarForm>
    </>
  );
}
