import { useEffect, useState } from 'react';

import { EditTertutup, type Halangan, type MuatEdit } from '@/components/form/layar/use-muat-edit';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { getSemuaFotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { mutasiDariBaris, type MutasiAntre } from '@/shared/laporan/antrean-rekaman';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import { bacaUntukForm } from '@/shared/laporan/baca-terbaru';
import { log } from '@/shared/monitoring/log';
import { getMutations } from '@/shared/mutation-queue/queue/baca';

import { BACAAN_GANGGUAN } from '../api';
import { terapkanAntrean } from '../aturan/antrean';
import { RESOURCE_GANGGUAN } from '../aturan/dasar';
import { bolehUbah, pencatatanDitolak } from '../aturan/hak';
import { bacaDetail } from '../rekaman';
import { isianDari, type IsianGangguan } from './isian';

type Terisi = IsianGangguan | Halangan | EditTertutup;

const tertahan = (terisi: Terisi): terisi is Halangan | EditTertutup =>
  typeof terisi === 'string' || terisi instanceof EditTertutup;

/** The outage with what waits on this phone, as the values of its form. One that only this phone has can be changed too. */
export async function muatIsian(id: string, signal = new AbortController().signal): Promise<Terisi> {
  const user = useAuth.getState().user;
  // The queue is read before the server: a photo that arrives in between is then in at least one of the two.
  const antrean = await getSemuaFotoAntrean(RESOURCE_GANGGUAN, id);

  async function isi({ data, source, dibaca }: HasilBaca<unknown>): Promise<Terisi> {
    const mutasi = await getMutations({ userId: user?.id, resourceType: RESOURCE_GANGGUAN, resourceId: id });
    const detail = bacaDetail(data);
    const lapisi = (antre: readonly MutasiAntre[]) =>
      terapkanAntrean(detail ? [detail] : [], antre, [], { ...user, dibaca }).find((satu) => satu.id === id);
    const perubahan = mutasi.map(mutasiDariBaris);
    const tampil = lapisi(perubahan);
    const ditolak = tampil !== undefined && pencatatanDitolak(tampil);
    // What followed a refused outage was dropped with it, and goes into the corrected one.
    const baris = ditolak ? lapisi(perubahan.map((satu) => ({ ...satu, status: 'pending' }))) : tampil;
    if (!baris) return 'gagal';
    if (!bolehUbah(baris, detail?.bolehKelola, user)) {
      return new EditTertutup('Kejadian ini tidak bisa diubah: sudah dibatalkan, atau di luar hak Anda.');
    }
    return isianDari(baris, antrean, { dariServer: source === 'http', ditolak });
  }

  const cukup = async (salinan: HasilBaca<unknown>) => !tertahan(await isi(salinan));
  return isi(await bacaUntukForm(BACAAN_GANGGUAN, id, { signal, cukup }));
}

/** Fills a form that was opened to change an outage, once. */
export function useMuatGangguan(form: Form<IsianGangguan>): Pick<MuatEdit, 'halangan' | 'cobaLagi'> {
  const [halangan, setHalangan] = useState<MuatEdit['halangan']>(null);
  const [percobaan, setPercobaan] = useState(0);

  useEffect(() => {
    const { opening } = form;
    if (opening.kind !== 'edit' || form.getState().status !== 'loading') return;
    const kendali = new AbortController();
    muatIsian(opening.id, kendali.signal)
      .catch((failure: unknown) => {
        log.error('[gangguan] kejadian gagal dimuat ke form', failure, { id: opening.id });
        return 'gagal' as const;
      })
      .then((isian) => {
        if (kendali.signal.aborted) return;
        if (tertahan(isian)) {
          setHalangan(isian);
          form.setState({ status: 'blocked' });
        } else {
          form.fill(isian);
          form.setState({ status: 'filling' });
        }
      })
      .catch(() => {});
    return () => kendali.abort();
  }, [form, percobaan]);

  return {
    halangan,
    cobaLagi() {
      form.setState({ status: 'loading' });
      setHalangan(null);
      setPercobaan((kali) => kali + 1);
    },
  };
}
