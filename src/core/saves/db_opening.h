// Opens the save database, and sees at the start that it is sound and of the last version. Only for
// DbProvider.
#pragma once

#include <memory>
#include <string>

#include "base/files.h"
#include "core/saves/db_schema.h"

namespace core {

void SendSqlError(const std::string& message);

// What a result of SQLite tells: the file is damaged; the disk takes nothing, for it is full, broken or
// read-only.
bool IsDamage(int result);
bool IsRefusal(int result);

// Throws SQLite::Exception.
std::unique_ptr<SQLite::Database> OpenDatabase(const base::Path& file, int flags = 0);

enum class DatabaseState { Ready, Failed, Damaged };

// Creates what is missing. A failure is reported; only one that calls for a salvage is damage, never a disk
// that is full, locked or read-only.
DatabaseState PrepareDatabase(const base::Path& file, const std::string& deviceModel, const DbSchema& schema);

}  // namespace core
