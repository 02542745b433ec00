// Brings the saved games of earlier versions into the present encoding, each table once. What is not reached
// here is rewritten when it is loaded.
#pragma once

#include "core/saves/db_provider.h"
#include "core/saves/save_file.h"
#include "serialization/records/progress.h"

namespace game {

class MigrationProgressSerializationController final
    : public core::SaveFile<serialization::MigrationProgressSerializableData> {
 public:
  static constexpr std::string_view FileName = "migration_progress.dat";
  using SaveFile::SaveFile;
};

// Days, events, then ordinary games. A table that fails stays as it was, is reported, and is not tried again.
// The rows as they were remain in a table whose name ends in "_old".
void TryResaveAllSaveProgress(core::DbProvider& database, MigrationProgressSerializationController& progress);

}  // namespace game
