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

export const CORAK = {
  jalan: {
    air: '#aad3df',
    tanah: '#f2efe9',
    hutan: '#d3e5c0',
    permukiman: '#e9e6e1',
    atap: ['#d9d0c9'],
    tepiJalan: '#cfcac2',
    kecil: '#ffffff',
    utama: '#fbf8d6',
    poros: '#fcd6a4',
    nama: { warna: '#4a4742', tepi: '#ffffffe0' },
  },
  satelit: {
    air: '#1f4454',
    tanah: '#6b7648',
    hutan: '#2c4728',
    permukiman: '#7d7a6470',
    atap: ['#a9aeb0', '#96604a', '#7c8a95', '#c9c6bd'],
    tepiJalan: '#7f7860',
    kecil: '#a39b84',
    utama: '#8d8c88',
    poros: '#7c7d7e',
    belang: 0.55,
  },
  terang: {
    air: '#d0d6d9',
    tanah: '#efefed',
    hutan: '#e5e9e3',
    permukiman: '#e9e9e7',
    atap: ['#dededc'],
    tepiJalan: '#dcdcda',
    kecil: '#fbfbfb',
    utama: '#ffffff',
    poros: '#ffffff',
  },
  gelap: {
    air: '#22252a',
    tanah: '#3f4044',
    hutan: '#393e3b',
    permukiman: '#434448',
    atap: ['#4b4c50'],
    tepiJalan: '#38393c',
    kecil: '#5a5b60',
    utama: '#66676c',
    poros: '#75767b',
  },
} satisfies Record<string, Corak>;
