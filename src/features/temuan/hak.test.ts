import { hakTemuan, type FaktaTemuan, type HakTemuan } from './hak';

type Ubahan = Partial<FaktaTemuan['temuan']> & Partial<Pick<FaktaTemuan, 'adaLaporan' | 'belumDiServer'>>;

/** The names of what a role is offered on a finding that somebody else has made, unless `createdBy` is "saya". */
function tawaran(role: string, { adaLaporan = false, belumDiServer = false, ...temuan }: Ubahan = {}): string {
  const fakta = { temuan: { status: 'OPEN', ...temuan }, user: { id: 'saya', role }, adaLaporan, belumDiServer };
  const hak = hakTemuan(fakta);
  return (Object.keys(hak) as (keyof HakTemuan)[]).filter((nama) => hak[nama]).join(' ');
}
const wo = (status: string) => [{ id: 'w', status }];

test.each<[string, string, Ubahan, string]>([
  ['a team lead gives an open finding out', 'TL_ULP', {}, 'buatWorkOrder edit batalkan hapus'],
  ['a coordinator cancels only their own', 'KOORDINATOR', {}, 'buatWorkOrder'],
  ['and is its reporter then', 'KOORDINATOR', { createdBy: 'saya' }, 'buatWorkOrder edit batalkan hapus'],
  ['a running work order holds it', 'TL_ULP', { workOrders: wo('delegasi') }, 'edit'],
  ['a finished one no longer runs, but still exists', 'TL_ULP', { workOrders: wo('CLOSED') }, 'edit batalkan'],
  ['a cancelled one is forgotten', 'TL_ULP', { workOrders: wo('BATAL') }, 'buatWorkOrder edit batalkan hapus'],
  ['a closed finding can be reopened', 'TL_UP3', { status: 'CLOSED', workOrders: wo('CLOSED') }, 'bukaKembali'],
  [
    'an executor starts what was given to their role',
    'YANTEK',
    { status: 'DELEGASI', delegatedToRole: 'yantek' },
    'mulai',
  ],
  ['and not what another role got', 'HAR_ROW', { status: 'DELEGASI', delegatedToRole: 'YANTEK' }, ''],
  ['nor what has a report', 'YANTEK', { adaLaporan: true }, ''],
  ['nor a finding on a substation', 'YANTEK', { objek: 'GARDU' }, ''],
  ['an admin may nearly everything', 'ADMIN', { status: 'PENDING' }, 'edit hapus'],
  ['another employee only edits their own', 'PEGAWAI', { createdBy: 'saya' }, 'edit'],
  [
    'what the server lacks can be corrected or dropped',
    'TL_ULP',
    { createdBy: 'saya', belumDiServer: true },
    'edit hapus',
  ],
])('%s', (_nama, role, temuan, harapan) => {
  expect(tawaran(role, temuan)).toBe(harapan);
});
