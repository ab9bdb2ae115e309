import { useMutation, useQueryClient, type InfiniteData } from '@tanstack/react-query';

import { QK_NOTIFIKASI } from '@/shared/api/kunci-kueri';

import { notifikasiApi } from './api';
import { usePenerima } from './data';
import {
  tandaiDibacaDiHalaman,
  tandaiSemuaDibacaDiHalaman,
  type HalamanNotifikasi,
  type NotifikasiItem,
} from './rekaman';

interface Cache {
  halaman: HalamanNotifikasi[] | undefined;
  jumlah: number | undefined;
}

/**
 * A mark that shows at once and is taken back when the server doesn't get it. It never waits in the outbox. Everything is
 * an option of the mutation, because those of a call run only for the last of several calls.
 */
function useTandai<Sasaran>(
  kirim: (sasaran: Sasaran) => Promise<void>,
  ubah: (cache: Cache, sasaran: Sasaran) => Cache,
) {
  const client = useQueryClient();
  const { userId } = usePenerima();
  const [kunciDaftar, kunciJumlah] = [QK_NOTIFIKASI.daftar(userId), QK_NOTIFIKASI.jumlah(userId)];
  const baca = () => ({
    daftar: client.getQueryData<InfiniteData<HalamanNotifikasi>>(kunciDaftar),
    jumlah: client.getQueryData<number>(kunciJumlah),
  });

  function tulis({ daftar, jumlah }: ReturnType<typeof baca>): void {
    client.setQueryData(kunciDaftar, daftar);
    client.setQueryData(kunciJumlah, jumlah);
  }

  return useMutation({
    mutationFn: (sasaran: Sasaran) => kirim(sasaran),
    async onMutate(sasaran) {
      // An answer that is on its way is older than the mark.
      const dibatalkan = Promise.all([kunciDaftar, kunciJumlah].map((queryKey) => client.cancelQueries({ queryKey })));
      // It is read before the wait. The marks of one tap then all go back to the same state, in whatever order they fail.
      const sebelum = baca();
      await dibatalkan;
      const { daftar, jumlah } = baca();
      const baru = ubah({ halaman: daftar?.pages, jumlah }, sasaran);
      tulis({ daftar: daftar && baru.halaman && { ...daftar, pages: baru.halaman }, jumlah: baru.jumlah });
      return sebelum;
    },
    onError(_failure, _sasaran, sebelum) {
      if (sebelum) tulis(sebelum);
      // The server may have the mark, and only its answer was lost.
      void client.invalidateQueries({ queryKey: kunciDaftar });
    },
    onSettled: () => void client.invalidateQueries({ queryKey: kunciJumlah }),
  });
}

export const useTandaiDibaca = () =>
  useTandai<NotifikasiItem>(
    ({ id }) => notifikasiApi.baca(id),
    ({ halaman, jumlah }, { id }) => {
      const belum = halaman?.some(({ rows }) => rows.some((n) => n.id === id && !n.dibaca));
      return { halaman: halaman && tandaiDibacaDiHalaman(halaman, id), jumlah: belum && jumlah ? jumlah - 1 : jumlah };
    },
  );

export const useTandaiSemuaDibaca = () =>
  useTandai<void>(
    () => notifikasiApi.bacaSemua(),
    ({ halaman }) => ({ halaman: halaman && tandaiSemuaDibacaDiHalaman(halaman), jumlah: 0 }),
  );
