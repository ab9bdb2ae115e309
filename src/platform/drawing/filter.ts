// Each filter twice, and both must give the same picture: as a shader for the phone, and as a loop for the browser.
import type { Filter } from './types';

const shader = (uniforms: string, colour: string) => `
  uniform shader photo;
  ${uniforms}
  float luma(float3 rgb) { return dot(rgb, float3(0.299, 0.587, 0.114)); }
  half4 main(float2 at) {
    half4 c = photo.eval(at);
    ${colour}
    return half4(clamp(rgb, 0.0, 1.0), c.a);
  }`;

const SKSL_GREY = shader('uniform float contrast;', 'float3 rgb = float3((luma(c.rgb) - 0.5) * contrast + 0.5);');

const SKSL_CERAH = shader(
  'uniform float gain; uniform float gamma; uniform float maxLift;',
  `float3 rgb = c.rgb * gain;
   rgb *= min(pow(clamp(luma(rgb), 0.0001, 1.0), gamma - 1.0), maxLift);`,
);

export function shaderOf(filter: Filter): { source: string; uniforms: number[] } {
  return filter.kind === 'grey'
    ? { source: SKSL_GREY, uniforms: [filter.contrast] }
    : { source: SKSL_CERAH, uniforms: [filter.gain, filter.gamma, filter.maxLift] };
}

/** Changes pixels of four bytes each in place. The array itself keeps their values between 0 and 255. */
export function applyFilter(pixels: Uint8ClampedArray, filter: Filter): void {
  const lumaAt = (i: number) => 0.299 * pixels[i]! + 0.587 * pixels[i + 1]! + 0.114 * pixels[i + 2]!;
  if (filter.kind === 'grey') {
    for (let i = 0; i < pixels.length; i += 4) {
      pixels[i] = pixels[i + 1] = pixels[i + 2] = (lumaAt(i) - 127.5) * filter.contrast + 127.5;
    }
    return;
  }
  // A power for each of two million pixels would be much slower than this table.
  const { gain, gamma, maxLift } = filter;
  const factors = Float32Array.from({ length: 256 }, (_, luma) => {
    const gained = Math.min(1, Math.max(0.0001, (luma * gain) / 255));
    return gain * Math.min(gained ** (gamma - 1), maxLift);
  });
  for (let i = 0; i < pixels.length; i += 4) {
    const factor = factors[Math.round(lumaAt(i))]!;
    pixels[i]! *= factor;
    pixels[i + 1]! *= factor;
    pixels[i + 2]! *= factor;
  }
}
