/**
 * How SQLite, the file system and a browser say that there is no room left. An I/O error is what SQLite calls it when it can't even
 * read: the file beside the database, through which its connections find new pages, needs room too.
 */
const NO_ROOM =
  /disk (is )?full|disk I\/O error|SQLITE_FULL|ENOSPC|no space|space left|exceed\w* (the |its storage )?quota/i;

/** Whether a failure's message says that the phone's storage is full. */
export const galatRuang = (pesan: string): boolean => NO_ROOM.test(pesan);

/** A failure's message for the user. That of a full phone is English, and gives way to what he can do. */
export const jelaskanPenuh = (pesan: string): string =>
  galatRuang(pesan) ? 'Memori HP penuh. Kosongkan ruang penyimpanan, lalu coba lagi.' : pesan;
