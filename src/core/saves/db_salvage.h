// Replaces a damaged database by a sound one with all rows that can still be read. Only for DbProvider.
#pragma once

#include "base/files.h"
#include "core/saves/db_schema.h"

namespace core {

// The damaged file is kept under another name. False when there is no room for the new one or the old one
// can't be renamed: then it stays as it is. Nobody may have it open.
bool SalvageDatabase(const base::Path& file, const DbSchema& schema);
// Completes a salvage that was cut short by the end of the process; does nothing otherwise.
void FinishSalvage(const base::Path& file);

}  // namespace core
