/** Raise it with every change in this file: a phone that has this version already skips all of it. */
export const SCHEMA_VERSION = 21;

/**
 * Run in this order, on a fresh install and on a file of an older version. A table that is there stays as it is, so a new
 * column of one goes into `EXPECTED_COLS` alone. A table with what only the phone knows is also named in `kerusakan.ts`.
 */
export const DDL: readonly string[] = [
  `CREATE TABLE IF NOT EXISTS gardu_local (
    id TEXT PRIMARY KEY NOT NULL,
    kode_gardu TEXT NOT NULL,
    ssot_number REAL,
    up3 TEXT,
    ulp TEXT,
    sub_ulp TEXT,
    penyulang TEXT,
    zona TEXT,
    segmen TEXT,
    alamat TEXT,
    latitude REAL,
    longitude REAL,
    jenis TEXT,
    merk TEXT,
    kapasitas REAL,
    fasa REAL,
    tap TEXT,
    tahun TEXT,
    no_seri_trafo TEXT,
    arah_sequence TEXT,
    owner TEXT,
    status_gardu TEXT,
    status_operasi TEXT,
    eviden_json TEXT,
    last_sync_at INTEGER NOT NULL,
    created_at INTEGER NOT NULL,
    updated_at INTEGER NOT NULL
  )`,
  'CREATE INDEX IF NOT EXISTS gardu_local_kode_idx ON gardu_local (kode_gardu)',
  'CREATE INDEX IF NOT EXISTS gardu_local_ssot_idx ON gardu_local (ssot_number)',
  'CREATE INDEX IF NOT EXISTS gardu_local_up3_idx ON gardu_local (up3)',
  'CREATE INDEX IF NOT EXISTS gardu_local_ulp_idx ON gardu_local (ulp)',

  // Its further columns come from EXPECTED_COLS, on a fresh install too.
  `CREATE TABLE IF NOT EXISTS foto_upload_queue (
    id TEXT PRIMARY KEY NOT NULL,
    local_path TEXT NOT NULL,
    resource TEXT NOT NULL,
    resource_client_id TEXT NOT NULL,
    latitude REAL,
    longitude REAL,
    captured_at INTEGER NOT NULL,
    size_bytes INTEGER,
    status TEXT NOT NULL DEFAULT 'pending',
    server_url TEXT,
    attempts INTEGER NOT NULL DEFAULT 0,
    last_error TEXT,
    owner_user_id TEXT,
    created_at INTEGER NOT NULL
  )`,
  'CREATE INDEX IF NOT EXISTS foto_upload_status_idx ON foto_upload_queue (status)',
  'CREATE INDEX IF NOT EXISTS foto_upload_resource_idx ON foto_upload_queue (resource, resource_client_id)',
  'CREATE INDEX IF NOT EXISTS foto_upload_client_idx ON foto_upload_queue (resource_client_id)',

  `CREATE TABLE IF NOT EXISTS sync_activity (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    kind TEXT NOT NULL,
    ok INTEGER NOT NULL,
    message TEXT,
    ref TEXT,
    at INTEGER NOT NULL
  )`,
  'CREATE INDEX IF NOT EXISTS sync_activity_at_idx ON sync_activity (at DESC)',

  `CREATE TABLE IF NOT EXISTS foto_cache (
    content_hash TEXT PRIMARY KEY NOT NULL,
    content_type TEXT NOT NULL,
    size_bytes INTEGER NOT NULL,
    created_at INTEGER NOT NULL,
    last_access_at INTEGER NOT NULL,
    access_count INTEGER NOT NULL DEFAULT 1
  )`,
  'CREATE INDEX IF NOT EXISTS foto_cache_last_access_idx ON foto_cache (last_access_at DESC)',

  `CREATE TABLE IF NOT EXISTS foto_cache_urls (
    url TEXT PRIMARY KEY NOT NULL,
    content_hash TEXT NOT NULL,
    cached_at INTEGER NOT NULL,
    FOREIGN KEY (content_hash) REFERENCES foto_cache(content_hash)
  )`,
  'CREATE INDEX IF NOT EXISTS foto_cache_urls_hash_idx ON foto_cache_urls (content_hash)',

  `CREATE TABLE IF NOT EXISTS mutation_queue (
    id TEXT PRIMARY KEY NOT NULL,
    user_id TEXT NOT NULL,
    type TEXT NOT NULL,
    resource_type TEXT NOT NULL,
    resource_id TEXT NOT NULL,
    payload TEXT NOT NULL,
    client_action_at INTEGER NOT NULL,
    status TEXT NOT NULL DEFAULT 'pending',
    attempts INTEGER NOT NULL DEFAULT 0,
    conflict_attempts INTEGER NOT NULL DEFAULT 0,
    next_retry_at INTEGER,
    last_error TEXT,
    error_category TEXT,
    optimistic_applied INTEGER NOT NULL DEFAULT 0,
    optimistic_snapshot TEXT,
    created_at INTEGER NOT NULL,
    updated_at INTEGER NOT NULL
  )`,
  'CREATE INDEX IF NOT EXISTS mutation_queue_status_idx ON mutation_queue (status)',
  'CREATE INDEX IF NOT EXISTS mutation_queue_user_idx ON mutation_queue (user_id)',
  'CREATE INDEX IF NOT EXISTS mutation_queue_resource_idx ON mutation_queue (resource_type, resource_id)',
  'CREATE INDEX IF NOT EXISTS mutation_queue_resource_id_idx ON mutation_queue (resource_id)',
  'CREATE INDEX IF NOT EXISTS mutation_queue_next_retry_idx ON mutation_queue (next_retry_at)',

  `CREATE TABLE IF NOT EXISTS laporan_terkirim (
    laporan_id TEXT PRIMARY KEY NOT NULL,
    draft_id TEXT,
    created_at INTEGER NOT NULL
  )`,

  `CREATE TABLE IF NOT EXISTS offline_downloads (
    id TEXT PRIMARY KEY NOT NULL,
    user_id TEXT NOT NULL,
    kind TEXT NOT NULL,
    resource_id TEXT NOT NULL,
    data TEXT NOT NULL,
    foto_local_paths TEXT,
    auto_pinned INTEGER NOT NULL DEFAULT 0,
    pinned_at INTEGER NOT NULL,
    last_accessed_at INTEGER NOT NULL,
    expires_at INTEGER
  )`,
  'CREATE INDEX IF NOT EXISTS offline_downloads_user_idx ON offline_downloads (user_id)',
  'CREATE INDEX IF NOT EXISTS offline_downloads_kind_idx ON offline_downloads (kind)',
  'CREATE INDEX IF NOT EXISTS offline_downloads_last_access_idx ON offline_downloads (last_accessed_at)',
  'CREATE INDEX IF NOT EXISTS offline_downloads_expires_idx ON offline_downloads (expires_at)',
  'CREATE INDEX IF NOT EXISTS offline_downloads_kind_user_idx ON offline_downloads (kind, user_id, expires_at)',

  `CREATE TABLE IF NOT EXISTS inspeksi_tiang_segmen (
    user_id TEXT NOT NULL,
    line_id TEXT NOT NULL,
    disimpan INTEGER NOT NULL,
    tiang TEXT NOT NULL,
    PRIMARY KEY (user_id, line_id)
  )`,

  `CREATE TABLE IF NOT EXISTS inspeksi_tiang_unduhan (
    user_id TEXT PRIMARY KEY NOT NULL,
    ulp TEXT NOT NULL,
    waktu INTEGER NOT NULL,
    segmen INTEGER NOT NULL,
    tiang INTEGER NOT NULL
  )`,

  // Texts that must change in one transaction with the queues. All others are in the plain key-value store.
  `CREATE TABLE IF NOT EXISTS simpanan_teks (
    kunci TEXT PRIMARY KEY NOT NULL,
    isi TEXT NOT NULL
  )`,

  `CREATE TABLE IF NOT EXISTS sync_status (
    resource_type TEXT NOT NULL,
    resource_id TEXT NOT NULL,
    user_id TEXT NOT NULL,
    status TEXT NOT NULL,
    last_synced_at INTEGER,
    server_version TEXT,
    pending_mutations INTEGER NOT NULL DEFAULT 0,
    updated_at INTEGER NOT NULL,
    PRIMARY KEY (user_id, resource_type, resource_id)
  )`,
  'CREATE INDEX IF NOT EXISTS sync_status_status_idx ON sync_status (status)',

  `CREATE TABLE IF NOT EXISTS digest_notifications (
    id TEXT PRIMARY KEY NOT NULL,
    user_id TEXT NOT NULL,
    kind TEXT NOT NULL,
    message TEXT NOT NULL,
    metadata TEXT,
    created_at INTEGER NOT NULL,
    bundled_at INTEGER
  )`,
  'CREATE INDEX IF NOT EXISTS digest_notifications_user_idx ON digest_notifications (user_id)',
  'CREATE INDEX IF NOT EXISTS digest_notifications_bundled_idx ON digest_notifications (bundled_at)',
  'CREATE INDEX IF NOT EXISTS digest_notifications_kind_idx ON digest_notifications (kind)',
];

/** By table, the columns that came after its first version, with the type they are added with. */
export const EXPECTED_COLS: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  gardu_local: {
    sub_ulp: 'TEXT',
    zona: 'TEXT',
    segmen: 'TEXT',
    fasa: 'REAL',
    no_seri_trafo: 'TEXT',
    arah_sequence: 'TEXT',
  },
  foto_upload_queue: {
    foto_group: 'TEXT',
    photo_index: 'INTEGER',
    next_retry_at: 'INTEGER',
    owner_user_id: 'TEXT',
    sub_path: 'TEXT',
    endpoint: 'TEXT',
    foto_hash: 'TEXT',
    phasa: 'TEXT',
    when_slot: 'TEXT',
    parent_child_temp_id: 'TEXT',
    parent_child_id: 'TEXT',
    failed_at: 'INTEGER',
    retain_until: 'INTEGER',
    added_by_mutation: 'TEXT',
    removed_by_mutation: 'TEXT',
    follows_mutation: 'TEXT',
    known_urls: 'TEXT',
    replaces: 'TEXT',
    seen_in_place: 'INTEGER',
    sent_at: 'INTEGER',
  },
  mutation_queue: {
    conflict_attempts: 'INTEGER NOT NULL DEFAULT 0',
    put_off: 'INTEGER NOT NULL DEFAULT 0',
    batch_limit: 'INTEGER',
    blame: 'TEXT',
    seen: 'TEXT',
    rest: 'TEXT',
    draft: 'TEXT',
  },
  offline_downloads: {
    saved_at: 'INTEGER',
    heard: 'TEXT',
    outdated_at: 'INTEGER',
    read_at: 'INTEGER',
  },
};

/** How the last error of a photo begins that somebody else has replaced or taken out. */
export const TAKEN_OUT = 'Diganti atau dihapus orang lain';
export const TAKEN_OUT_REASON = `${TAKEN_OUT}. Hapus dari daftar ini, atau kirim ulang bila tetap perlu.`;

/** SQL assignments that give a waiting photo up for that reason. The housekeeping notes since when. */
export const GIVE_UP_TAKEN_OUT = `status = 'failed', last_error = '${TAKEN_OUT_REASON}', failed_at = NULL`;

/**
 * SQL condition for an undelivered photo of another user than this one, which nobody may delete before its author has seen that. A
 * collage gives way to a newer one without a word, since it only joins photos that are sent too. Both arguments are SQL expressions.
 */
export const isWorkOfOthers = (photo: string, userId: string) =>
  `(${photo}.status <> 'success' AND ${photo}.foto_group IS NOT 'collage'
    AND ${photo}.owner_user_id IS NOT NULL AND ${photo}.owner_user_id IS NOT ${userId})`;

/**
 * An edit and its photos stand or fall together. The database itself sees to that, so it holds whoever accepts or removes the
 * edit's row, and wherever the app is killed. The copies of deleted photos are cleared away by the housekeeping. These need the
 * added columns, and are made after them.
 */
export const TRIGGERS: readonly string[] = [
  // Phones may have them as an earlier version made them.
  'DROP TRIGGER IF EXISTS foto_edit_diterima',
  'DROP TRIGGER IF EXISTS foto_edit_dibuang',
  // An edit that was refused may wait for its author for good. Photos of others are in the report as before it.
  `CREATE TRIGGER IF NOT EXISTS foto_edit_ditolak AFTER UPDATE OF status ON mutation_queue
   WHEN NEW.status IN ('failed_permanent', 'dropped') BEGIN
     UPDATE foto_upload_queue SET removed_by_mutation = NULL
     WHERE resource_client_id = NEW.resource_id AND removed_by_mutation = NEW.id AND owner_user_id <> NEW.user_id;
     UPDATE foto_upload_queue SET follows_mutation = NULL
     WHERE resource_client_id = NEW.resource_id AND follows_mutation = NEW.id AND owner_user_id <> NEW.user_id;
   END`,
  `CREATE TRIGGER IF NOT EXISTS foto_edit_diterima AFTER UPDATE OF status ON mutation_queue
   WHEN NEW.status = 'sync_scheduled' BEGIN
     UPDATE foto_upload_queue SET ${GIVE_UP_TAKEN_OUT}, removed_by_mutation = NULL
     WHERE resource_client_id = NEW.resource_id AND removed_by_mutation = NEW.id
       AND ${isWorkOfOthers('foto_upload_queue', 'NEW.user_id')}
       AND NOT EXISTS (
         SELECT 1 FROM foto_upload_queue AS lagi
         WHERE lagi.resource_client_id = NEW.resource_id AND lagi.added_by_mutation = NEW.id
           AND lagi.foto_hash = foto_upload_queue.foto_hash);
     DELETE FROM foto_upload_queue WHERE resource_client_id = NEW.resource_id AND removed_by_mutation = NEW.id;
     UPDATE foto_upload_queue SET seen_in_place = 1
     WHERE resource_client_id = NEW.resource_id AND added_by_mutation IS NOT NEW.id AND seen_in_place IS NULL
       AND foto_hash IN (
       SELECT value FROM foto_upload_queue AS baru, json_each(baru.replaces)
       WHERE baru.resource_client_id = NEW.resource_id AND baru.added_by_mutation = NEW.id);
     UPDATE foto_upload_queue SET added_by_mutation = NULL
     WHERE resource_client_id = NEW.resource_id AND added_by_mutation = NEW.id;
     UPDATE foto_upload_queue SET follows_mutation = NULL
     WHERE resource_client_id = NEW.resource_id AND follows_mutation = NEW.id;
   END`,
  `CREATE TRIGGER IF NOT EXISTS foto_edit_dibuang AFTER DELETE ON mutation_queue BEGIN
     DELETE FROM foto_upload_queue WHERE resource_client_id = OLD.resource_id AND added_by_mutation = OLD.id;
     UPDATE foto_upload_queue SET removed_by_mutation = NULL
     WHERE resource_client_id = OLD.resource_id AND removed_by_mutation = OLD.id;
     UPDATE foto_upload_queue SET follows_mutation = NULL
     WHERE resource_client_id = OLD.resource_id AND follows_mutation = OLD.id;
   END`,
];

/** Tables of earlier versions. */
export const DROPPED_TABLES: readonly string[] = [
  'workflow_action_queue',
  'audit_buffer',
  'temuan_local',
  'sync_queue',
  'sync_conflicts',
];
