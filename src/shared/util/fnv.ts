/** FNV-1a with 32 bits over the text's UTF-16 units, as 8 hexadecimal digits. Another `start` gives a second hash. */
export function fnv1a(text: string, start = 0x811c9dc5): string {
  let value = start;
  for (let index = 0; index < text.length; index += 1) {
    value = Math.imul(value ^ text.charCodeAt(index), 0x01000193);
  }
  return (value >>> 0).toString(16).padStart(8, '0');
}
