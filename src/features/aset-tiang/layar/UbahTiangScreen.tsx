import { useQueryClient } from '@tanstack/react-query';
import Lock from 'lucide-react-native/icons/lock';
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Memuat, RekamanGagal } from '@/components/detail/keadaan';
import { useWilayahTulisJtm } from '@/features/aset-jtm/data/segmen';
import { AKSES_KELOLA_ASET_JTM } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import type { Opening } from '@/shared/form/opening';
import { useEditForm, useForm, usePrefill } from '@/shared/form/use-form';
import { useLeftover, useLeftoverOpening } from '@/shared/form/use-leftover';
import { useSubmit } from '@/shared/form/use-submit';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { JudulLayar } from '@/shared/ui/header/JudulLayar';
import { TINGGI_BILAH } from '@/shared/ui/header/tinggi';
import { KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';

import { FormTiang } from '../bagian/form/FormTiang';
import { TombolHapusTiang } from '../bagian/form/TombolHapusTiang';
import { useKeluarTiang } from '../bagian/form/use-keluar-tiang';
import { useTiangDetail } from '../data';
import { DRAF_TIANG } from '../form/draf';
import { isianDariTiang, periksaIsianTiang, TAMBAH_KOSONG } from '../form/isian';
import {
  adaTakTerjawab,
  buatSimpanTiangBaru,
  jelaskanGagal,
  segarkanTiang,
  simpanPerubahan,
  type DiServer,
} from '../kirim';
import type { DetailTiang } from '../rekaman';

/** Adds a pole, or with an id changes or deletes that one. */
export function UbahTiangScreen({ id }: { id: string }) {
  const boleh = useAuth(({ user }) => !!user && AKSES_KELOLA_ASET_JTM.includes(user.role));
  return (
    <>
      <JudulLayar judul={id ? 'Ubah Tiang' : 'Tambah Tiang'} />
      {/* The menus hide the form from such a role, but a link still leads here. */}
      {!boleh ? (
        <KeadaanKosong Icon={Lock} pesan="Peran Anda tidak dapat mengubah data tiang." />
      ) : id ? (
        <UbahTiang id={id} />
      ) : (
        <TambahTiang />
      )}
    </>
  );
}

const BARU: Opening = { kind: 'new' };

function TambahTiang() {
  const opening = useLeftoverOpening(BARU, 'aset-tiang', { ...DRAF_TIANG, inSeries: true });
  return opening ? <IsiTambah opening={opening} /> : <KeadaanMemuat />;
}

function IsiTambah({ opening }: { opening: Opening }) {
  const client = useQueryClient();
  const { data: wilayah } = useWilayahTulisJtm();
  const form = useForm(opening, () => TAMBAH_KOSONG);
  const jagaDraf = useLeftover(form, 'aset-tiang', DRAF_TIANG);
  const keluar = useKeluarTiang(form);
  usePrefill(form, wilayah?.length === 1 ? wilayah[0] : null, ({ ulpKey }) => ({ ulpKey }));
  const [simpan] = useState(() =>
    buatSimpanTiangBaru(client, {
      takTerjawab: {
        baca: () => form.read().takTerjawab,
        tulis(takTerjawab, buatanLain) {
          form.fill({ takTerjawab, buatanLain });
          return jagaDraf();
        },
      },
    }),
  );

  const unit = (ulpKey: string) => wilayah?.find((satu) => satu.ulpKey === ulpKey);
  const { submit } = useSubmit(form, {
    check: (isian) => periksaIsianTiang(isian, 'tambah') ?? (unit(isian.ulpKey) ? null : 'Pilih ULP dulu.'),
    save: ({ takTerjawab: _, buatanLain: _lain, ...isian }) => simpan(isian, unit(isian.ulpKey)!),
    describe: (failure) => jelaskanGagal(failure, form.read().takTerjawab.length > 0),
    done(idBaru) {
      segarkanTiang(client);
      keluar.keTiang(idBaru);
    },
  });

  return <FormTiang form={form} wilayah={wilayah} onSimpan={() => void submit()} />;
}

function UbahTiang({ id }: { id: string }) {
  const { top } = useSafeAreaInsets();
  // A text that was completed from an old one would undo a colleague's, so the form waits for the newest.
  const { data, isFetching, error, refetch } = useTiangDetail(id, { staleTime: 0 });
  // The form stays with the record that it was filled from, also when that is read again behind it.
  const [asli, setAsli] = useState<DetailTiang | null>(null);
  if (!asli && data && !isFetching) setAsli(data);
  if (asli) return <IsiUbah asli={asli} terbaru={data ?? asli} />;
  return (
    <View style={{ flex: 1, paddingTop: top + TINGGI_BILAH }}>
      {isFetching ? <Memuat /> : <RekamanGagal objek="tiang" error={error} onUlang={() => void refetch()} />}
    </View>
  );
}

function IsiUbah({ asli, terbaru }: { asli: DetailTiang; terbaru: DetailTiang }) {
  const client = useQueryClient();
  const form = useEditForm(asli.id, 'edit', isianDariTiang(asli));
  const keluar = useKeluarTiang(form);
  const diServer = useRef<DiServer>([asli]);
  const { submit } = useSubmit(form, {
    check: (isian) => periksaIsianTiang(isian, 'ubah'),
    save: (isian) =>
      simpanPerubahan(client, diServer.current, isian, (mungkin) => {
        diServer.current = [...diServer.current, mungkin];
      }),
    describe: (failure) => jelaskanGagal(failure, adaTakTerjawab(diServer.current)),
    done(berisi) {
      if (berisi) segarkanTiang(client);
      else showDialog('Tidak ada perubahan', 'Isian sama dengan yang tersimpan.');
      keluar.keTiang(asli.id);
    },
  });
  return (
    <FormTiang form={form} asli={asli} onSimpan={() => void submit()}>
      <TombolHapusTiang form={form} tiang={terbaru} onTerhapus={keluar.tinggalkanTiang} />
    </FormTiang>
  );
}
