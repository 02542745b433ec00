// Converts the saved games of earlier versions to the current format.
#pragma once

#include "core/saves/db_provider.h"
#include "core/saves/save_file.h"
#include "game/levels/saves/migration_progress.h"

namespace game {

class MigrationProgressSerializationController final
    : public core::SaveFile<MigrationProgressSerializableData> {
 public:
  static constexpr std::string_view FileName = "migration_progress.dat";
  using SaveFile::SaveFile;
};

// Converts each table with saved games once, and keeps the original rows in a table whose name ends in
// "_old". If a table can't be converted, reports the error, leaves the table unchanged and doesn't try again.
void TryResaveAllSaveProgress(core::DbProvider& database, MigrationProgressSerializationController& progress);

}  // namespace game
