/** On the map, the same in both themes. */
export const WARNA_PETA_BUKU = {
  mainline: '#0B4FB3',
  percabangan: '#7FA3D6',
  gardu: '#56606C',
  vegetasi: '#137A4B',
  nonVegetasi: '#E8730C',
};
