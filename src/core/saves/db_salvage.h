// Replaces a damaged database with a valid one that contains all rows that can still be read. Only used by
// DbProvider.
#pragma once

#include "base/files.h"
#include "core/saves/db_schema.h"

namespace core {

// Copies what is still readable into a new database, and keeps the damaged file under another name. Returns
// false if this fails, for example because the disk is full. The damaged file then stays where it is, or
// FinishSalvage() completes the replacement later. The file must not be open anywhere.
bool SalvageDatabase(const base::Path& file, const DbSchema& schema);
// Completes a replacement that was interrupted because the game was closed.
void FinishSalvage(const base::Path& file);

}  // namespace core
