/** The glow behind the logo, on the login's own picture. */
export const CAHAYA_LOGO = 'rgba(0, 136, 255, 0.55)';
