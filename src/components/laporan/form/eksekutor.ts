import { eksekutorDipilih, eksekutorEfektif } from '@/shared/laporan/eksekutor';

type Peran = string | null | undefined;

/** Who did the work, in the form of a new report. An edit neither shows nor sends it. */
export interface IsianEksekutor {
  /** Empty unless it was picked by hand. */
  eksekutor: string;
  pelaksana: string;
}

export const EKSEKUTOR_KOSONG: IsianEksekutor = { eksekutor: '', pelaksana: '' };

export const pelaksanaTampil = (role: Peran, eksekutor: string): boolean =>
  eksekutorEfektif(role, eksekutor) === 'NON-YANTEK';

/** The message for the form's check, or null. */
export function periksaEksekutor(role: Peran, { eksekutor }: IsianEksekutor): string | null {
  return eksekutorDipilih(role) && !eksekutor ? 'Pilih eksekutor: YANTEK atau NON-YANTEK.' : null;
}

/** The fields for the payload. For a role that doesn't pick, the server sets the executor itself. */
export function eksekutorUntukKirim(role: Peran, { eksekutor, pelaksana }: IsianEksekutor): Partial<IsianEksekutor> {
  return {
    ...(eksekutorDipilih(role) && eksekutor && { eksekutor }),
    ...(pelaksanaTampil(role, eksekutor) && pelaksana.trim() && { pelaksana: pelaksana.trim() }),
  };
}
