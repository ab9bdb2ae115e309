import type { Role } from 'react-native';

/** Whether a control with this role is ticked rather than selected. Screen readers then also tell when it is not. */
export const hasCheckMark = (role: Role): boolean => ['radio', 'checkbox', 'switch'].includes(role);
