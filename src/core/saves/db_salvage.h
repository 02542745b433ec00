// Replaces a damaged database with a valid one that contains all rows that can still be read. Only used by
// DbProvider.
#pragma once

#include "base/files.h"
#include "core/saves/db_schema.h"

namespace core {

// The damaged file is kept under another name. Returns false and changes nothing if there is no room for a
// new file, or if the damaged one can't be renamed. The file must not be open anywhere.
bool SalvageDatabase(const base::Path& file, const DbSchema& schema);
// Completes a replacement that was interrupted because the game was closed.
void FinishSalvage(const base::Path& file);

}  // namespace core
