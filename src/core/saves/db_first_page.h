// Repairs the first page of a damaged database file. This page determines how the file is read, and lists its
// tables. So a single flipped bit there can make all rows inaccessible.
#pragma once

#include "base/files.h"
#include "core/saves/db_schema.h"

namespace core {

// If the page can't be repaired, only fields that matter while a file is in use are changed.
void MendFirstPage(base::Bytes& file, const DbSchema& schema);

}  // namespace core
