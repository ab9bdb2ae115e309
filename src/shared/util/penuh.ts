/** How SQLite, the file system and a browser say that there is no room left. */
const NO_ROOM = /disk (is )?full|SQLITE_FULL|ENOSPC|no space|space left|exceed\w* (the |its storage )?quota/i;

/** Whether a failure's message says that the phone's storage is full. */
export const galatRuang = (pesan: string): boolean => NO_ROOM.test(pesan);
