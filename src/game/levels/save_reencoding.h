// Converts the saved games of earlier versions to the current format, one database table at a time. Any that
// remain are converted when they are loaded.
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

// Converts the saved games of daily challenges, events and ordinary levels, in this order. If there is an
// error in a table, it is reported, and the table stays unchanged and isn't tried again. The original rows
// are kept in a table whose name ends in "_old".
void TryResaveAllSaveProgress(core::DbProvider& database, MigrationProgressSerializationController& progress);

}  // namespace game
