/*
 * Keeps a few facts about the installation's set of levels in a save file, and steps from one
 * difficulty to its neighbours. When the set is first needed, it is compared with the one last
 * reported to analytics, and for the default extreme set the time of its first use is stored. Both
 * steps rely on the saved values to avoid repeating themselves at later launches.
 */
#include "game/levels/level_data_utils.h"

#include "base/runtime.h"
#include "base/terms/keys.h"
#include "base/time_utils.h"
#include "core/reports/error_handler.h"

namespace game {

using base::KeyValueConsts;
using base::LevelDifficulty;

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
  // The pack may have been cast from a number in a file, so it can lie outside the table. A pack
  // with the value 3 would be reported as "3".
  return std::to_string(static_cast<int>(pack));
}
}  // namespace

LevelDataUtilsSerializationController::LevelDataUtilsSerializationController(base::Path file,
                                                                             const core::IDataProvider& store)
    : _file(std::move(file)) {
  const auto importFromPreferences = [&](LevelDataUtilsData& data) {
    data.IosLevelPack = store.GetValue(KeyValueConsts::LevelsPack, static_cast<int>(LevelsPack::Old));
    data.ExtremeLevelsEnableFrom = store.GetValue<std::int64_t>(KeyValueConsts::ExtremeLevelsFrom);
    data.DatabaseInfoEventState = store.GetValue<int>(KeyValueConsts::DatabaseInfoEventKey);
  };
  _file.EditWithoutSaving().IsMigrated = true;  // written with the next change
  // The import runs only if no file was read, since the preferences would otherwise overwrite
  // newer values. This change also saves the flag set just before it.
  if (!_file.WasRead()) _file.Change(importFromPreferences);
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

LevelsPack LevelDataUtils::GetLevelsPack() {
  if (!_levelsPack) {
    _levelsPack = _selectPack();
    ReportLevelsPackOnce(*_levelsPack);
    if (*_levelsPack == LevelsPack::DefaultExtreme) StoreStartOfExtremeLevels();
  }
  return *_levelsPack;
}

void LevelDataUtils::StoreStartOfExtremeLevels() {
  // 0 means that no time is stored yet. Without this check, each launch would move the start
  // forward.
  const bool isStored = _file.ExtremeLevelsEnableFrom() != 0;
  if (isStored) return;
  _file.SetExtremeLevelsEnableFrom(base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow()));
}

void LevelDataUtils::ReportLevelsPackOnce(LevelsPack pack) {
  // This compares with the last reported pack, so a player who moves from Old to DefaultExtreme is
  // reported a second time, but an unchanged pack is not.
  const bool isReported = _file.DatabaseInfoEventState() == pack;
  if (isReported) return;
  core::SendAnalyticsEvent("database_info", {{"type", GetDatabaseName(pack)}});
  // Stored after sending, so that an interruption between the two repeats the event instead of
  // losing it.
  _file.SetDatabaseInfoEventState(pack);
}

// The steps are spelled out because the enum values are not consecutive: Fast and Giant have no
// place in this order, and Evil doesn't directly follow Expert.
LevelDifficulty LevelDataUtils::GetPreviousDifficulty(LevelDifficulty difficulty) {
  using enum LevelDifficulty;
  switch (difficulty) {
    case Hard:
      return Medium;
    case Expert:
      return Hard;
    case Evil:
      return Expert;
    case Extreme:
      return Evil;
    case Legend:
      return Extreme;
    // Medium arrives here too, as do Fast and Giant.
    default:
      return Easy;
  }
}

LevelDifficulty LevelDataUtils::GetNextDifficulty(LevelDifficulty difficulty) {
  using enum LevelDifficulty;
  switch (difficulty) {
    case Easy:
      return Medium;
    case Medium:
      return Hard;
    case Hard:
      return Expert;
    case Expert:
      return Evil;
    case Evil:
      return Extreme;
    // Extreme and Legend end here, and so does any value without a case, so the next difficulty
    // after Giant is Legend.
    default:
      return Legend;
  }
}

}  // namespace game
