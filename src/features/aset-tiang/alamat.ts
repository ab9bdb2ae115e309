import { router } from 'expo-router';

export const bukaTiang = (id: string): void => router.push({ pathname: '/aset-tiang/detail', params: { id } });
