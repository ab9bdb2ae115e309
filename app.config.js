// Adds to app.json what differs between builds: where the app fetches new scripts over the air.
const path = require('node:path');

const { OTA_URL, OTA_CERTIFICATE } = process.env;

module.exports = ({ config }) => {
  if (!OTA_URL) return config;
  // A fetched script runs with all the rights of the app, so only signed ones are taken.
  if (!OTA_URL.startsWith('https://') || !OTA_CERTIFICATE) {
    throw new Error('OTA_URL must be an https address, and OTA_CERTIFICATE must name the certificate that signs.');
  }
  return {
    ...config,
    updates: {
      ...config.updates,
      url: OTA_URL,
      // Expo looks for the file inside this folder, also when its path begins with "/".
      codeSigningCertificate: path.relative(__dirname, path.resolve(__dirname, OTA_CERTIFICATE)),
      codeSigningMetadata: { keyid: 'main', alg: 'rsa-v1_5-sha256' },
    },
  };
};
