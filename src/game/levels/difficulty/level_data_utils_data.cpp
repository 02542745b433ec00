/*
 * Keeps the last reported pack and the start of the extreme levels in a save file, so that both
 * outlast a restart. RecordLevelsPack() compares the current pack with the stored one, and only a
 * difference sends an event and updates the file. The start time is checked separately and is
 * written while it is still 0. The getters and setters work on the same file data, in which packs
 * are plain integers.
 */
#include "game/levels/difficulty/level_data_utils_data.h"

#include "base/runtime.h"
#include "base/terms/keys.h"
#include "base/time_utils.h"
#include "core/reports/error_handler.h"

namespace game {

using base::KeyValueConsts;

namespace {
std::string GetDatabaseName(LevelsPack pack) {
  constexpr std::pair<LevelsPack, std::string_view> NamesOfPacks[] = {
      {LevelsPack::Undefined, "Undefined"},
      {LevelsPack::Old, "old_native"},
      {LevelsPack::DefaultExtreme, "default_extreme"},
      {LevelsPack::IosAbDiff5, "ab_diff_5"},
      {LevelsPack::IosAbDiff6, "ab_diff_6"},
      {LevelsPack::IosAbDiff7, "ab_diff_7"}};
  for (const auto& [namedPack, name] : NamesOfPacks)
    if (namedPack == pack) return std::string(name);
  // A pack that isn't in the table is reported by its number: 5 gives "5".
  return std::to_string(static_cast<int>(pack));
}
}  // namespace

LevelDataUtilsSerializationController::LevelDataUtilsSerializationController(base::Path file,
                                                                             const core::IDataProvider& store)
    : _file(std::move(file)) {
  _file.ImportOldValues([&](LevelDataUtilsData& data) {
    // Old is the fallback here, because the 0 in the struct would mean Undefined.
    data.IosLevelPack = store.GetValue(KeyValueConsts::LevelsPack, static_cast<int>(LevelsPack::Old));
    data.ExtremeLevelsEnableFrom = store.GetValue<std::int64_t>(KeyValueConsts::ExtremeLevelsFrom);
    data.DatabaseInfoEventState = store.GetValue<int>(KeyValueConsts::DatabaseInfoEventKey);
  });
}

void LevelDataUtilsSerializationController::SetIosLevelPack(LevelsPack pack) {
  _file.Change([&](auto& data) { data.IosLevelPack = static_cast<int>(pack); });
}
void LevelDataUtilsSerializationController::SetExtremeLevelsEnableFrom(std::int64_t unixSeconds) {
  _file.Change([&](auto& data) { data.ExtremeLevelsEnableFrom = unixSeconds; });
}
void LevelDataUtilsSerializationController::SetDatabaseInfoEventState(LevelsPack pack) {
  _file.Change([&](auto& data) { data.DatabaseInfoEventState = static_cast<int>(pack); });
}

void LevelDataUtilsSerializationController::RecordLevelsPack(LevelsPack pack) {
  if (DatabaseInfoEventState() != pack) {
    core::SendAnalyticsEvent("database_info", {{"type", GetDatabaseName(pack)}});
    // Without this step, the same pack would be reported again at the next call.
    SetDatabaseInfoEventState(pack);
  }
  // A time that is already stored is kept, so later starts don't move it. The test is outside the
  // block above, so it also runs if the pack was reported before.
  const bool isFirstWithExtremeLevels = pack == LevelsPack::DefaultExtreme && ExtremeLevelsEnableFrom() == 0;
  if (isFirstWithExtremeLevels)
    SetExtremeLevelsEnableFrom(base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow()));
}

}  // namespace game
