import { garduRepo } from './repo';

/**
 * The phone's own copy of the register, as those read it who first ask the replica. It has a file of its own: the library
 * behind the table is large, and loads only when the replica has nothing.
 */
export const cadanganGardu = {
  daftar: (search: string) => garduRepo.list({ search }),
  satu: garduRepo.getById,
  onChange: garduRepo.onChange,
};
