// Converts the saved games of earlier versions to the current format.
#pragma once

#include "core/saves/db_provider.h"
#include "core/saves/save_file.h"
#include "serialization/record.h"

namespace game {

// "migration_progress.dat": which saved games of earlier versions the game has tried to convert to the
// current format. It tries this only once, even if it fails.
struct MigrationProgressSerializableData {
  bool IsCoreMigrated = false;
  bool IsDcMigrated = false;
  bool IsLoMigrated = false;
  bool IsSecretMigrated = false;

  bool operator==(const MigrationProgressSerializableData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::MigrationProgressSerializableData> {
  using Data = game::MigrationProgressSerializableData;
  static constexpr RecordInfo Info{
      .name = "MigrationProgressSerializableData", .classId = 220, .payloadType = 22};
  static constexpr std::tuple Fields{Field{1, &Data::IsCoreMigrated}, Field{2, &Data::IsDcMigrated},
                                     Field{3, &Data::IsLoMigrated}, Field{4, &Data::IsSecretMigrated}};
};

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
