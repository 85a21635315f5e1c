-- What a server of the first version leaves behind: its tables, and Ann, signed in on her phone.
CREATE TABLE users (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  email TEXT NOT NULL UNIQUE COLLATE NOCASE,
  name TEXT UNIQUE COLLATE NOCASE,
  password TEXT NOT NULL,
  activated INTEGER NOT NULL DEFAULT 0,
  newsletter INTEGER NOT NULL DEFAULT 0,
  avatar TEXT, thumbnail TEXT,
  login_limit INTEGER NOT NULL DEFAULT 1,
  storage_megabytes INTEGER NOT NULL DEFAULT 100,
  registered INTEGER, last_login INTEGER, updated INTEGER);
CREATE TABLE pictures (
  name TEXT PRIMARY KEY,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  bytes BLOB);
CREATE INDEX pictures_of_user ON pictures (user);
CREATE TABLE links (
  hash TEXT PRIMARY KEY,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  page TEXT, email TEXT, expires INTEGER,
  UNIQUE (user, page));
CREATE TABLE logins (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  device TEXT, app TEXT, refresh_hash TEXT UNIQUE, expires INTEGER,
  UNIQUE (user, device));
CREATE TABLE access_tokens (
  hash TEXT PRIMARY KEY,
  login INTEGER NOT NULL REFERENCES logins ON DELETE CASCADE,
  expires INTEGER);
CREATE INDEX access_tokens_of_login ON access_tokens (login);
CREATE TABLE uses (kind TEXT, who TEXT, expires INTEGER);
CREATE INDEX uses_by_who ON uses (kind, who);
CREATE INDEX uses_by_end ON uses (expires);
CREATE TABLE backups (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  name TEXT UNIQUE, title TEXT, device TEXT, created INTEGER, bytes BLOB);
CREATE INDEX backups_of_user ON backups (user);
CREATE TABLE contributions (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  app TEXT, language TEXT, type TEXT, points TEXT, title TEXT, content TEXT,
  created INTEGER, updated INTEGER);
CREATE INDEX contributions_of_user ON contributions (user);
CREATE TABLE listings (
  app TEXT, point TEXT, type TEXT, language TEXT,
  contribution INTEGER REFERENCES contributions ON DELETE CASCADE,
  PRIMARY KEY (app, point, type, language, contribution)) WITHOUT ROWID;
CREATE INDEX listings_of_contribution ON listings (contribution);
CREATE TABLE votes (
  contribution INTEGER REFERENCES contributions ON DELETE CASCADE,
  user INTEGER REFERENCES users ON DELETE CASCADE,
  value INTEGER,
  PRIMARY KEY (contribution, user)) WITHOUT ROWID;
CREATE INDEX votes_of_user ON votes (user);
CREATE TABLE comments (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  contribution INTEGER NOT NULL REFERENCES contributions ON DELETE CASCADE,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  text TEXT, created INTEGER);
CREATE INDEX comments_of_contribution ON comments (contribution);
CREATE INDEX comments_of_user ON comments (user);
CREATE TABLE reports (
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  contribution INTEGER REFERENCES contributions ON DELETE CASCADE,
  comment INTEGER REFERENCES comments ON DELETE CASCADE,
  reason TEXT, created INTEGER,
  UNIQUE (contribution, user), UNIQUE (comment, user));
CREATE TABLE logs (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  app TEXT, category TEXT, title TEXT, message TEXT, details TEXT,
  is_read INTEGER NOT NULL DEFAULT 0, created INTEGER);
CREATE TABLE app_starts (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  app TEXT, device TEXT, platform TEXT, version TEXT, is_first INTEGER, created INTEGER);
INSERT INTO users (id, email, password, activated) VALUES (2, 'ann@example.org', '', 1);
INSERT INTO logins (user, device) VALUES (2, 'phone');
