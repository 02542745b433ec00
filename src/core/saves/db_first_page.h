// Repairs the first page of a damaged database file. This page describes the file format and lists the
// tables, so a single flipped bit in it can make all rows inaccessible.
#pragma once

#include "base/files.h"
#include "core/saves/db_schema.h"

namespace core {

// Repairs the first page of `file` if possible. If this isn't possible, some header fields may still change,
// but only those that aren't needed to read the data.
void RepairFirstPage(base::Bytes& file, const DbSchema& schema);

}  // namespace core
