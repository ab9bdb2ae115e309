/** A substation's fields that the register and a request write alike. */
export const ISI_GARDU = {
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  subUlp: 'Lawaro Utara',
  penyulang: 'Anggrek',
  zona: 'Zona 1',
  segmen: 'Segmen Balai',
  alamat: 'Jl. Kenari',
  jenis: 'Portal',
  merk: 'Arunika',
  tap: '3',
  tahun: '2020',
  noSeriTrafo: '1',
  arahSequence: 'Kanan',
  owner: 'JMK',
  statusOperasi: 'aktif',
  statusGardu: 'verified',
};
