import { useTimpaan } from './use-timpaan';

interface Posisi {
  lat: number;
  lng: number;
}

/** Where the user stands: what the map was told by its handle, until what it's drawn with changes. */
export function usePengguna(userLat: number | null | undefined, userLng: number | null | undefined) {
  const [timpaan, setTimpaan] = useTimpaan<Posisi | null>(`${userLat}|${userLng}`);
  const dariProps = Number.isFinite(userLat) && Number.isFinite(userLng) ? { lat: userLat!, lng: userLng! } : null;
  return { posisi: timpaan ? timpaan.nilai : dariProps, setPosisi: setTimpaan };
}

export type Pengguna = ReturnType<typeof usePengguna>;
