// Opens the save database. At startup, also checks that the database is intact and up to date. These
// functions are only meant for DbProvider.
#pragma once

#include <memory>
#include <string>

#include "base/files.h"
#include "core/saves/db_schema.h"

namespace core {

void SendSqlError(const std::string& message);

// Classify an SQLite result code. IsDamageError() returns true if the file is damaged. IsDiskError() returns
// true if the data can't be written, because the disk is full, failing or read-only.
bool IsDamageError(int result);
bool IsDiskError(int result);

// Throws SQLite::Exception if the database can't be opened.
std::unique_ptr<SQLite::Database> OpenDatabase(const base::Path& file, int flags = 0);

enum class DatabaseState { Ready, Failed, Damaged };

// Opens the database, creates missing tables and applies patches. Errors are reported. Returns `Damaged` only
// if the file must be salvaged, not if it is locked or read-only or if the disk is full.
DatabaseState PrepareDatabase(const base::Path& file, const std::string& deviceModel, const DbSchema& schema);

}  // namespace core
