/** What the folder of downloaded tiles may hold before it's cleared up, and what is left then. */
export const MAKS_BERKAS_CACHE = 8000;
export const TARGET_BERKAS_CACHE = 6000;

/** The zoom in a file name "<z>_<x>_<y>.png", or -1 for any other name. */
export function zoomDariNama(nama: string): number {
  return Number(/^(\d+)_\d+_\d+\.png$/.exec(nama)?.[1] ?? -1);
}

/** The files to delete when there are too many: the lowest zooms first. */
export function pilihUntukDibuang(
  nama: readonly string[],
  maks = MAKS_BERKAS_CACHE,
  target = TARGET_BERKAS_CACHE,
): string[] {
  if (nama.length <= maks) return [];
  const menurutZoom = nama.map((satu) => ({ satu, zoom: zoomDariNama(satu) }));
  menurutZoom.sort((a, b) => a.zoom - b.zoom || (a.satu < b.satu ? -1 : 1));
  return menurutZoom.slice(0, nama.length - target).map(({ satu }) => satu);
}

/** Why an answer is no tile, if it isn't: servers also refuse with status 200, and with a picture that says so. */
export function alasanPenolakanTile(status: number, headers: Readonly<Record<string, unknown>>): string | null {
  if (status !== 200) return `status ${status}`;
  const ada = Object.entries(headers).filter(([, isi]) => isi !== null && isi !== undefined);
  const menurutNama = new Map(ada.map(([nama, isi]) => [nama.toLowerCase(), String(isi)]));
  const diblokir = menurutNama.get('x-blocked');
  if (diblokir) return diblokir;
  const jenis = menurutNama.get('content-type');
  return jenis && !jenis.trim().startsWith('image/') ? `content-type ${jenis}` : null;
}
