import { useQuery } from '@tanstack/react-query';

import { apiClient } from '@/shared/api/client';
import { MINUTE_MS } from '@/shared/util/durasi';
import { isPlainObject } from '@/shared/util/json';

import type { HasilHi } from '../aturan/health-index';
import { pathGardu } from './api';

/** Lists that the server leaves out count as empty. */
export async function fetchHealthIndexGardu(id: string): Promise<HasilHi> {
  const { data } = await apiClient.get(`${pathGardu(id)}/health-index`);
  // A login page of a hotspot must not be read as "no index yet".
  if (!isPlainObject(data)) throw new Error('Format data server tidak sesuai. Hubungi admin.');
  const { skor = null, bobot, komponen, keterangan, pengukuran } = data as Partial<HasilHi>;
  const daftar = { bobot: bobot ?? {}, komponen: komponen ?? [], keterangan: keterangan ?? [] };
  return { ...data, ...daftar, skor, pengukuran: pengukuran ?? {} } as HasilHi;
}

export function useHealthIndexGardu(id: string | null | undefined) {
  return useQuery({
    queryKey: ['gardu', 'health-index', id ?? ''],
    queryFn: () => fetchHealthIndexGardu(id ?? ''),
    enabled: !!id,
    staleTime: 5 * MINUTE_MS,
  });
}
