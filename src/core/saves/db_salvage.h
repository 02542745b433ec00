// Replaces a damaged database by a valid one with all rows that can still be read. These functions are only
// meant for DbProvider.
#pragma once

#include "base/files.h"
#include "core/saves/db_schema.h"

namespace core {

// Keeps the damaged file under another name. Returns false and leaves the file as it is if there is no room
// for a new one, or if the old one can't be renamed. The file must not be open anywhere.
bool SalvageDatabase(const base::Path& file, const DbSchema& schema);
// Completes a salvage that was interrupted because the game was closed. Otherwise, does nothing.
void FinishSalvage(const base::Path& file);

}  // namespace core
