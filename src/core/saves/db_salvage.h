// Replaces a damaged database with a valid one that contains all rows that can still be read. These functions
// are only meant for DbProvider.
#pragma once

#include "base/files.h"
#include "core/saves/db_schema.h"

namespace core {

// Replaces the file, and keeps the damaged one under another name. Returns false and leaves the file as it is
// if there is no room for a new one, or if the old one can't be renamed. The file must not be open anywhere.
bool SalvageDatabase(const base::Path& file, const DbSchema& schema);
// Completes a salvage that was interrupted because the game was closed. Does nothing if there wasn't any.
void FinishSalvage(const base::Path& file);

}  // namespace core
