const TABEL_CRC = Int32Array.from({ length: 256 }, (_, byte) => {
  let sisa = byte;
  for (let bit = 0; bit < 8; bit += 1) sisa = sisa & 1 ? (sisa >>> 1) ^ 0xedb88320 : sisa >>> 1;
  return sisa;
});

/** The checksum of ZIP entries and PNG chunks. */
export function crc32(data: Uint8Array): number {
  let crc = -1;
  for (let ke = 0; ke < data.length; ke += 1) crc = TABEL_CRC[(crc ^ data[ke]!) & 255]! ^ (crc >>> 8);
  return ~crc >>> 0;
}
