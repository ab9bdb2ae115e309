import { hashKey, useQueryClient, type QueryKey } from '@tanstack/react-query';
import { useEffect } from 'react';

import { useFungsiStabil } from '../util/use-fungsi-stabil';

interface SalinanAwal<Data> {
  aktif: boolean;
  /** Null when there is no copy that can be shown. Never rejects. */
  baca: () => Promise<Data | null>;
}

/**
 * Fills a query that has no answer yet with the phone's copy of an earlier one. The copy counts as old as can be, so that the
 * server is asked all the same.
 */
export function useSalinanAwal<Data>(queryKey: QueryKey, { aktif, baca }: SalinanAwal<Data>): void {
  const client = useQueryClient();
  const isi = useFungsiStabil(async (masihDiinginkan: () => boolean) => {
    const belumAda = () => client.getQueryData(queryKey) === undefined;
    if (!belumAda()) return;
    const salinan = await baca();
    if (salinan !== null && masihDiinginkan() && belumAda()) client.setQueryData(queryKey, salinan, { updatedAt: 0 });
  });
  const kueri = hashKey(queryKey);
  useEffect(() => {
    if (!aktif) return;
    let diinginkan = true;
    void isi(() => diinginkan);
    return () => {
      diinginkan = false;
    };
  }, [aktif, kueri, isi]);
}
