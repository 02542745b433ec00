// Mends the first page of a damaged database. It says how the file is to be read and lists its tables, so
// that one flipped bit there can cost all rows.
#pragma once

#include "base/files.h"
#include "core/saves/db_schema.h"

namespace core {

// Leaves a page that can be read, or can't be mended, as it is, but for what only a file in use needs.
void MendFirstPage(base::Bytes& file, const DbSchema& schema);

}  // namespace core
