import { router } from 'expo-router';

export const bukaGangguan = (id: string): void => router.push({ pathname: '/gangguan/[id]', params: { id } });

export const bukaUbahGangguan = (id: string): void =>
  router.push({ pathname: '/gangguan/create', params: { id, mode: 'edit' } });
