/** The colours of one style of map. */
export interface Corak {
  air: string;
  tanah: string;
  hutan: string;
  permukiman: string;
  /** Houses take these in turn. */
  atap: string[];
  tepiJalan: string;
  kecil: string;
  utama: string;
  poros: string;
  /** How strongly the ground is mottled, as it is on an aerial photo. */
  belang?: number;
  /** The style has its names on the same tile. */
  nama?: Tinta;
}

export interface Tinta {
  warna: string;
  tepi: string;
}

// The dark theme inverts the tiles of "jalan". Roads that are darker than their ground stand out in both themes. Each road
// has a contrast of 3 to 1 with every ground.
export const CORAK = {
  jalan: {
    air: '#8fc3d6',
    tanah: '#e5e0d6',
    hutan: '#cddab9',
    permukiman: '#d9d3c8',
    atap: ['#c9c1b7'],
    tepiJalan: '#f7f4ee',
    kecil: '#79726a',
    utama: '#6f665b',
    poros: '#9c5b24',
    nama: { warna: '#2f2c28', tepi: '#ffffffe0' },
  },
  satelit: {
    air: '#1f4454',
    tanah: '#6b7648',
    hutan: '#2c4728',
    permukiman: '#7d7a6470',
    atap: ['#a9aeb0', '#96604a', '#7c8a95', '#c9c6bd'],
    tepiJalan: '#7f7860',
    kecil: '#ddd7c7',
    utama: '#e0ded8',
    poros: '#e6e5e2',
    belang: 0.55,
  },
  terang: {
    air: '#bccad2',
    tanah: '#ececea',
    hutan: '#dde4da',
    permukiman: '#e1e1de',
    atap: ['#cfcfcc'],
    tepiJalan: '#f8f8f7',
    kecil: '#7e7e7b',
    utama: '#71716e',
    poros: '#63635f',
  },
  gelap: {
    air: '#1a2b36',
    tanah: '#2e2f33',
    hutan: '#28332c',
    permukiman: '#37383d',
    atap: ['#47484d'],
    tepiJalan: '#232427',
    kecil: '#84858c',
    utama: '#96979e',
    poros: '#a3a4ab',
  },
} satisfies Record<string, Corak>;
