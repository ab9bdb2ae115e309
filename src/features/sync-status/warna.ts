/** The first-sync screen stands on the night picture of the login, in every theme. */
export const WARNA_GERBANG = {
  jalan: '#60A5FA',
  siap: '#4ADE80',
  tertahan: '#FBBF24',
  gagal: '#F87171',
  kartu: 'rgba(8, 22, 48, 0.72)',
  garis: 'rgba(255, 255, 255, 0.14)',
  teks: 'rgba(255, 255, 255, 0.8)',
  ikon: 'rgba(255, 255, 255, 0.55)',
} as const;

/** The tint and the border of a floating pill. */
export interface WarnaPil {
  tint: string;
  garis: string;
}

export const WARNA_PIL = {
  syncing: { tint: 'rgba(59,130,246,0.22)', garis: 'rgba(29,78,216,0.35)' },
  offline: { tint: 'rgba(251,191,36,0.28)', garis: 'rgba(217,119,6,0.35)' },
  failed: { tint: 'rgba(239,68,68,0.22)', garis: 'rgba(185,28,28,0.35)' },
  done: { tint: 'rgba(34,197,94,0.22)', garis: 'rgba(21,128,61,0.35)' },
  critical: { tint: 'rgba(220,38,38,0.28)', garis: 'rgba(153,27,27,0.4)' },
  low: { tint: 'rgba(251,191,36,0.28)', garis: 'rgba(217,119,6,0.35)' },
  mengunduh: { tint: 'rgba(59,130,246,0.18)', garis: 'rgba(29,78,216,0.28)' },
  terunduh: { tint: 'rgba(34,197,94,0.18)', garis: 'rgba(29,78,216,0.28)' },
} as const satisfies Record<string, WarnaPil>;

/** Each colour of the band and of the two waves is a solid one with its opacity, because gradients take them apart. */
export const WARNA_GELOMBANG = {
  offline: {
    pita: '#FBBF24',
    atas: 0.32,
    tengah: 0.18,
    ombak: [
      ['#FDBA74', 0.3],
      ['#EA580C', 0.22],
    ],
  },
  download: {
    pita: '#3B82F6',
    atas: 0.35,
    tengah: 0.18,
    ombak: [
      ['#60A5FA', 0.28],
      ['#2563EB', 0.22],
    ],
  },
  sync: {
    pita: '#0EA5E9',
    atas: 0.32,
    tengah: 0.16,
    ombak: [
      ['#38BDF8', 0.28],
      ['#0284C7', 0.22],
    ],
  },
} as const;

/** Texts on the light palette, whose own green and amber are too pale there. */
export const HIJAU_TUA = '#065F46';
export const KUNING_TUA = '#a16207';

/** Under the status icon on a photo's thumbnail. */
export const LATAR_TANDA_FOTO = 'rgba(15, 23, 42, 0.8)';

export const WARNA_MASTER = {
  master_jenis_pohon: '#16A34A',
  master_dropdown: '#8B5CF6',
  master_unit: '#0891B2',
  master_penyulang: '#EA580C',
  master_pekerjaan_jtm: '#DC2626',
  master_pekerjaan_gardu: '#0066CC',
  master_material: '#F59E0B',
  master_eviden_gardu: '#7C3AED',
} as const;
