/*
 * Turns a finding into a map marker whose position, colour and status are set at once, while
 * title, rows, photo and action are worked out when read. The helpers above the builder each
 * produce one of those parts from the same record. The user's role and unit are arguments because
 * the action and the row about delegation depend on them.
 */
import type { AksiPopup, BarisInfo, MapMarker } from '@/components/map/jenis';
import type { TemuanRecord } from '@/features/temuan/rekaman';
import { buildFotoTemuanUrl, versiFoto } from '@/shared/foto/alamat';
import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';
import { ingatDengan } from '@/shared/util/ingat';
import { gabungTeks, kataBesar } from '@/shared/util/teks';

import { idMarker } from '../../id-marker';
import { WARNA_PEKERJAAN } from '../../warna';
import { LEBAR_FOTO_POPUP } from '../aset/opsi';
import { statusPeta, type FotoMarker } from './umum';

export const AKSI_MULAI_TEMUAN = 'temuan_start';

const MULAI: AksiPopup = { label: 'Mulai Kerjakan', kind: AKSI_MULAI_TEMUAN };
/**
 * The roles that carry out work. An administrator isn't listed, as bolehMulai lets that role
 * through separately.
 */
const PELAKSANA: readonly string[] = ['YANTEK', 'HAR_KONSTRUKSI', 'HAR_ROW'];

function judul({ items, klasifikasi, deskripsi, idLaporan }: TemuanRecord): string {
  const daftar = items ?? [];
  // The first item with a name gives the title, even if nameless ones come before it.
  const jenis = daftar.find((item) => item.jenis?.trim())?.jenis?.trim();
  // The description is cut to 40 characters to fit a title, and a fixed word is the last resort.
  if (!jenis) return deskripsi?.trim() ? deskripsi.slice(0, 40) : idLaporan || 'Temuan';
  const lainnya = daftar.length > 1 ? ` (+${daftar.length - 1})` : '';
  // Items without an amount add nothing: 3 and a missing one give 3. Only a total of 0 is replaced
  // by the number of items.
  const jumlah = daftar.reduce((total, item) => total + (item.jumlah ?? 0), 0) || daftar.length;
  return `${jenis}${lainnya} × ${jumlah}${kataBesar(klasifikasi ?? '') === 'VEGETASI' ? ' pohon' : ''}`;
}

/** Unlike in reports, a dot or a hyphen begins a new word too, and an address stays as it was typed. */
function pembuat({ createdByName, createdByEmail, ulp }: TemuanRecord): string {
  const nama = createdByName?.trim() || createdByEmail?.trim() || '';
  // Everything is lowered first, so that capitals in the middle of a word disappear: 'TIM a.b-c'
  // becomes 'Tim A.B-C'.
  const tertulis = nama.includes('@')
    ? nama
    : nama.toLowerCase().replace(/(^|[\s.-])[a-z]/g, (awal) => awal.toUpperCase());
  const unit = ulp?.trim() ?? '';
  // With both known the unit goes in brackets. Otherwise whichever is there stands alone.
  return tertulis && unit ? `${tertulis} (${unit})` : tertulis || unit;
}

/** Which team has been given the finding. Of the disturbance crews, only the user's own unit is known. */
function penerima({ delegatedToRole, ulp, ...temuan }: TemuanRecord, subUlpUser: string | null): string | null {
  if (statusPeta(temuan) !== 'DELEGASI' || !delegatedToRole) return null;
  const peran = delegatedToRole.toUpperCase();
  // For YANTEK a blank unit of the user counts as none, and the finding's own unit is used.
  return gabungTeks(' ', [peran, peran === 'YANTEK' ? subUlpUser?.trim() || ulp : ulp]);
}

function foto({ id, fotoUrls, fotoEvidenUrls }: TemuanRecord): FotoMarker | null {
  // Group and stored address must come from the same list, since the address asks for photo 0 of
  // that group. An empty `fotoUrls` sends both to the evidence photos.
  const grup = fotoUrls?.length ? 'kondisi' : 'eviden';
  const tersimpan = fotoUrls?.[0] ?? fotoEvidenUrls?.[0];
  if (!tersimpan) return null;
  const opsi = { grup, width: LEBAR_FOTO_POPUP, version: versiFoto(tersimpan) };
  return { url: buildFotoTemuanUrl(id, 0, opsi), badge: grup.toUpperCase() };
}

/**
 * Expects the role in capitals, which the caller sees to. A delegated finding that names no team
 * may be started by any of the three.
 */
function bolehMulai(temuan: TemuanRecord, role: string): boolean {
  const status = statusPeta(temuan);
  if (status !== 'OPEN' && status !== 'DELEGASI') return false;
  if (role === 'ADMIN') return true;
  const { delegatedToRole } = temuan;
  return PELAKSANA.includes(role) && (status !== 'DELEGASI' || !delegatedToRole || delegatedToRole === role);
}

const infoTemuan = (temuan: TemuanRecord, subUlpUser: string | null): BarisInfo[] =>
  [
    { label: 'Tanggal', value: temuan.tanggalTemuan },
    { label: 'Klasifikasi', value: temuan.klasifikasi },
    { label: 'Segmen', value: temuan.segmen },
    { label: 'Pembuat', value: pembuat(temuan) },
    { label: 'Delegasi ke', value: penerima(temuan, subUlpUser) },
  ].filter(({ value }) => value);

export const markerTemuan = ingatDengan(
  (temuan: TemuanRecord, role: string | null, subUlpUser: string | null): MapMarker => {
    // Read once, as the colour and the subtitle both need it. A status without a colour of its own
    // gets that of the layer.
    const status = statusPeta(temuan);
    return {
      id: idMarker('temuan', temuan.id),
      // Only those with a usable position come here.
      latitude: temuan.latitude!,
      longitude: temuan.longitude!,
      color: STATUS_TEMUAN_COLOR[status] ?? WARNA_PEKERJAAN.temuan,
      subtitle: status,
      statusLabel: temuan.idLaporan,
      // Only its popup and the search need the rest, and there may be 10,000 findings.
      get title() {
        // Spreading or copying the marker would run all these getters at once and undo the saving.
        return judul(temuan);
      },
      get info() {
        return infoTemuan(temuan, subUlpUser);
      },
      get photoUrl() {
        return foto(temuan)?.url;
      },
      get photoBadge() {
        return foto(temuan)?.badge;
      },
      get secondaryAction() {
        // The role is raised to capitals here, and a missing one becomes an empty text that
        // matches no team.
        return bolehMulai(temuan, kataBesar(role ?? '')) ? MULAI : null;
      },
    };
  },
);
