export * from '@/shared/auth/schemas';

export * from './eksekusi';
export * from './galat-server';
export * from './gardu';
export * from './kms-row';
export * from './master';
export * from './pemeliharaan-gardu';
export * from './pemeliharaan-jtmr';
export * from './penebangan-ekstra';
export * from './pengukuran-gardu';
export * from './penyeimbangan-gardu';
export { type MaterialRingkas, materialRingkasSchema } from './rincian';
export * from './temuan';
