/** Letters of 5 by 7 dots: two digits for each column, whose lowest bit is the top dot. */
const HURUF: Record<string, string> = {
  ...{ A: '7e1111117e', B: '7f49494936', C: '3e41414122', D: '7f4141221c', E: '7f49494941', F: '7f09090901' },
  ...{ G: '3e41494932', H: '7f0808087f', I: '00417f4100', J: '2040413f01', K: '7f08142241', L: '7f40404040' },
  ...{ M: '7f020c027f', N: '7f0408107f', O: '3e4141413e', P: '7f09090906', Q: '3e4151215e', R: '7f09192946' },
  ...{ S: '4649494931', T: '01017f0101', U: '3f4040403f', V: '1f2040201f', W: '3f4038403f', X: '6314081463' },
  ...{ Y: '0708700807', Z: '6151494543', '0': '3e5149453e', '1': '00427f4000', '2': '4261514946', '3': '2141454b31' },
  ...{ '4': '1814127f10', '5': '2745454539', '6': '3c4a494930', '7': '0171090503', '8': '3649494936' },
  ...{ '9': '064949291e', '-': '0808080808', '/': '2010080402' },
};

/** Where the dots of a line of text are, counted from its top left corner. */
export function titikTeks(teks: string): [x: number, y: number][] {
  return [...teks.toUpperCase()].flatMap((huruf, urutan) =>
    [...Buffer.from(HURUF[huruf] ?? '', 'hex')].flatMap((kolom, x) =>
      [0, 1, 2, 3, 4, 5, 6].filter((y) => kolom & (1 << y)).map((y): [number, number] => [urutan * 6 + x, y]),
    ),
  );
}
