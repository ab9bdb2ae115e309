/** Points to the ground, along the screen: x to its right, y to its top, z out of it. All 0 without a sensor. */
export interface Gravity {
  x: number;
  y: number;
  z: number;
}

/** A value that the animation thread can read and follow too. */
export interface GravitySensor {
  get(): Gravity;
}

/** Follows the sensor ten times a second, on the animation thread, while the component is shown. */
export type UseGravity = () => GravitySensor;
