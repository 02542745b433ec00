// "migration_progress.dat": which saved games of earlier versions the game has tried to convert to the
// current format. It tries this only once, even if it fails.
#pragma once

#include "serialization/record.h"

namespace game {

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
