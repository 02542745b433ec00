// Small files with the player's progress: the order of levels, the player's skill, and which one-time
// migrations are complete. Difficulties are stored as LevelDifficulty numbers.
#pragma once

#include "serialization/record.h"

namespace serialization {

// "diff_order.dat": for each difficulty, the position of the next level in its list of levels.
struct DifficultiesOrderData {
  std::map<int, int> Orders{{0, 0}, {1, 0}, {2, 0}, {3, 0}, {6, 0}, {7, 0}};

  bool operator==(const DifficultiesOrderData&) const = default;
};

// The ids of all levels of one difficulty, in a fixed order. Only some players get the levels in this order.
// The file with this list ships with the game.
struct LevelOrderData {
  std::vector<int> Levels;

  bool operator==(const LevelOrderData&) const = default;
};

// "fg_deleted.dat": whether the player has already received free hints because the difficulties Fast and
// Giant were removed, and whether a popup still has to explain this.
struct FastGiantDeletedSerializableData {
  bool FastGiantDeleted = false;
  bool NeedShowPopup = false;

  bool operator==(const FastGiantDeletedSerializableData&) const = default;
};

// "level_data_utils.dat": data about the set of levels. `IosLevelPack` is currently unused, because all
// players have the same levels.
struct LevelDataUtilsData {
  int IosLevelPack = 0;  // game::LevelsPack; new players start with 1
  // The Unix time when the extreme levels became available, or 0 if they aren't available yet.
  std::int64_t ExtremeLevelsEnableFrom = 0;
  int DatabaseInfoEventState = 0;  // the LevelsPack that was last reported to analytics; 0 if none
  bool IsMigrated = false;

  bool operator==(const LevelDataUtilsData&) const = default;
};

struct LiveOpsUserSkillData {
  int EventId = 0;            // −1 if there is none
  std::int8_t USerSkill = 0;  // LevelDifficulty

  bool operator==(const LiveOpsUserSkillData&) const = default;
};

// "user_skill.dat": the difficulty that suited the player best when it was last determined. If it is unknown,
// the value is −1 in memory and 255 in the file.
struct UserSkillData {
  std::int8_t PrevUserSkillStandart = 0;
  std::int8_t PrevUserSkillDc = 0;
  std::int8_t PrevUserSkillLo = 0;
  std::optional<LiveOpsUserSkillData> UserSkillThisEvent;
  bool IsMigrated = false;

  bool operator==(const UserSkillData&) const = default;
};

// "migration_progress.dat": which saved games of earlier versions the game has tried to convert to the
// current format. It tries this only once, even if it fails.
struct MigrationProgressSerializableData {
  bool IsCoreMigrated = false;
  bool IsDcMigrated = false;
  bool IsLoMigrated = false;
  bool IsSecretMigrated = false;

  bool operator==(const MigrationProgressSerializableData&) const = default;
};

template <>
struct Record<DifficultiesOrderData> {
  static constexpr RecordInfo Info{.name = "DifficultiesOrderData", .classId = 230, .payloadType = 23};
  static constexpr std::tuple Fields{Field{1, &DifficultiesOrderData::Orders}};
};

template <>
struct Record<LevelOrderData> {
  static constexpr RecordInfo Info{.name = "LevelOrderData", .classId = 240, .payloadType = 24};
  static constexpr std::tuple Fields{Field{1, &LevelOrderData::Levels, FieldRule::List}};
};

template <>
struct Record<FastGiantDeletedSerializableData> {
  static constexpr RecordInfo Info{
      .name = "FastGiantDeletedSerializableData", .classId = 210, .payloadType = 21};
  static constexpr std::tuple Fields{Field{1, &FastGiantDeletedSerializableData::FastGiantDeleted},
                                     Field{2, &FastGiantDeletedSerializableData::NeedShowPopup}};
};

template <>
struct Record<LevelDataUtilsData> {
  static constexpr RecordInfo Info{.name = "LevelDataUtilsData", .classId = 250, .payloadType = 25};
  static constexpr std::tuple Fields{
      Field{1, &LevelDataUtilsData::IosLevelPack}, Field{2, &LevelDataUtilsData::ExtremeLevelsEnableFrom},
      Field{3, &LevelDataUtilsData::DatabaseInfoEventState}, Field{4, &LevelDataUtilsData::IsMigrated}};
};

template <>
struct Record<LiveOpsUserSkillData> {
  static constexpr RecordInfo Info{.name = "LiveOpsUserSkillData", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &LiveOpsUserSkillData::EventId},
                                     Field{2, &LiveOpsUserSkillData::USerSkill}};
};

template <>
struct Record<UserSkillData> {
  static constexpr RecordInfo Info{.name = "UserSkillData", .classId = 1, .payloadType = 33};
  static constexpr std::tuple Fields{
      Field{1, &UserSkillData::PrevUserSkillStandart}, Field{2, &UserSkillData::PrevUserSkillDc},
      Field{3, &UserSkillData::PrevUserSkillLo}, Field{4, &UserSkillData::UserSkillThisEvent},
      Field{5, &UserSkillData::IsMigrated}};
};

template <>
struct Record<MigrationProgressSerializableData> {
  static constexpr RecordInfo Info{
      .name = "MigrationProgressSerializableData", .classId = 220, .payloadType = 22};
  static constexpr std::tuple Fields{Field{1, &MigrationProgressSerializableData::IsCoreMigrated},
                                     Field{2, &MigrationProgressSerializableData::IsDcMigrated},
                                     Field{3, &MigrationProgressSerializableData::IsLoMigrated},
                                     Field{4, &MigrationProgressSerializableData::IsSecretMigrated}};
};

}  // namespace serialization
