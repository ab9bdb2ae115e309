/** Every query about substations begins with `semua`. */
export const QK_GARDU = {
  semua: ['gardu'],
  healthIndex: ['gardu', 'health-index'],
};
