/** Items with their units of measure, by category. */
export const MATERIAL: Record<string, readonly [item: string, satuan: string][]> = {
  Konduktor: [
    ['AAAC 70 mm²', 'm'],
    ['AAAC 150 mm²', 'm'],
    ['AAAC 240 mm²', 'm'],
    ['Kabel NYY 1x150 mm²', 'm'],
    ['Kabel LVTC 3x70+50 mm²', 'm'],
    ['Kawat BC 50 mm²', 'm'],
  ],
  Isolator: [
    ['Isolator tumpu 24 kV', 'bh'],
    ['Isolator tarik 24 kV', 'bh'],
    ['Bending wire', 'm'],
  ],
  Proteksi: [
    ['Arrester 24 kV 10 kA', 'bh'],
    ['FCO 24 kV 100 A', 'bh'],
    ['Fuse link 3 A', 'bh'],
    ['Fuse link 6 A', 'bh'],
    ['Fuse link 10 A', 'bh'],
    ['NH fuse 160 A', 'bh'],
    ['NH fuse 250 A', 'bh'],
  ],
  Sambungan: [
    ['Joint sleeve AAAC 150 mm²', 'bh'],
    ['Live line connector 150 mm²', 'bh'],
    ['Parallel groove 70–150 mm²', 'bh'],
    ['Sepatu kabel Cu 150 mm²', 'bh'],
    ['Sepatu kabel bimetal 150 mm²', 'bh'],
  ],
  Tiang: [
    ['Tiang beton 12 m 200 daN', 'btg'],
    ['Tiang beton 13 m 350 daN', 'btg'],
    ['Cross arm UNP 10 2 m', 'btg'],
    ['Treck skoor lengkap', 'set'],
  ],
  Gardu: [
    ['Trafo 50 kVA', 'unit'],
    ['Trafo 100 kVA', 'unit'],
    ['Trafo 160 kVA', 'unit'],
    ['Lemari PHBTR 4 jurusan', 'unit'],
    ['Minyak trafo', 'ltr'],
    ['Elektroda pembumian 2,5 m', 'btg'],
  ],
  Pelengkap: [
    ['Isolasi tape 20 kV', 'roll'],
    ['Stainless steel strip', 'm'],
    ['Cat besi', 'kg'],
  ],
};
