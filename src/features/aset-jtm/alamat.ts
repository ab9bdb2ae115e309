import { router } from 'expo-router';

export const alamatSegmen = (id: string) => ({ pathname: '/aset-jtm/detail', params: { id } }) as const;

/** Opens a segment's detail over the current screen. */
export const bukaSegmen = (id: string): void => router.push(alamatSegmen(id));
