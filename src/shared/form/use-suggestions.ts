import { useEffect, useMemo, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import { readCachedList } from '@/shared/offline/list-cache';
import { modulDengan } from '@/shared/schemas/modul';
import { parseJson } from '@/shared/util/json';

import { saranJenisPohon, saranMaterial, saranPekerjaan } from './suggestions';

const TREE_REPORTS = modulDengan('pohon');

/**
 * The list rows that the phone keeps of these kinds of record, such as "temuan", and whose they are. Nothing is asked of
 * the server. `kinds` must keep its identity.
 */
export function useKeptReports(kinds: readonly string[]): { reports: readonly unknown[]; userId: string } {
  const userId = useAuth(({ user }) => user?.id ?? '');
  const [reports, setReports] = useState<readonly unknown[]>([]);
  useEffect(() => {
    if (!userId) return;
    let wanted = true;
    void Promise.all(kinds.map((kind) => readCachedList(kind, userId))).then((lists) => {
      if (wanted) setReports(lists.flat().map(({ data }) => parseJson(data)));
    });
    return () => {
      wanted = false;
    };
  }, [kinds, userId]);
  return { reports, userId };
}

/** The work items and materials that the user enters most often in this kind of report, such as "pemeliharaan_gardu". */
export function useSaranRiwayat(kind: string) {
  const { reports, userId } = useKeptReports(useMemo(() => [kind], [kind]));
  return useMemo(
    () => ({ pekerjaan: saranPekerjaan(reports, userId), material: saranMaterial(reports, userId) }),
    [reports, userId],
  );
}

/** The tree species that the user reports most often. */
export function useSaranJenisPohon(masterNames: readonly string[]): readonly string[] {
  const { reports, userId } = useKeptReports(TREE_REPORTS);
  return useMemo(() => saranJenisPohon(reports, userId, masterNames), [reports, userId, masterNames]);
}
