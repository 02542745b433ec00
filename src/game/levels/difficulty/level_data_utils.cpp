#include "game/levels/difficulty/level_data_utils.h"

#include <algorithm>
#include <array>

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
  return std::to_string(static_cast<int>(pack));
}
}  // namespace

LevelDataUtilsSerializationController::LevelDataUtilsSerializationController(base::Path file,
                                                                             const core::IDataProvider& store)
    : _file(std::move(file)) {
  _file.ImportOldValues([&](LevelDataUtilsData& data) {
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

void RecordLevelsPack(LevelsPack pack, LevelDataUtilsSerializationController& file) {
  if (file.DatabaseInfoEventState() != pack) {
    core::SendAnalyticsEvent("database_info", {{"type", GetDatabaseName(pack)}});
    file.SetDatabaseInfoEventState(pack);
  }
  const bool isFirstWithExtremeLevels =
      pack == LevelsPack::DefaultExtreme && file.ExtremeLevelsEnableFrom() == 0;
  if (isFirstWithExtremeLevels)
    file.SetExtremeLevelsEnableFrom(base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow()));
}

namespace {
constexpr std::array FromEasyToHard{
    LevelDifficulty::Easy, LevelDifficulty::Medium,  LevelDifficulty::Hard,  LevelDifficulty::Expert,
    LevelDifficulty::Evil, LevelDifficulty::Extreme, LevelDifficulty::Legend};
}  // namespace

LevelDifficulty LevelDataUtils::GetPreviousDifficulty(LevelDifficulty difficulty) {
  const auto position = std::ranges::find(FromEasyToHard, difficulty);
  const bool hasPrevious = position != FromEasyToHard.begin() && position != FromEasyToHard.end();
  return hasPrevious ? *std::prev(position) : LevelDifficulty::Easy;
}

LevelDifficulty LevelDataUtils::GetNextDifficulty(LevelDifficulty difficulty) {
  const auto position = std::ranges::find(FromEasyToHard, difficulty);
  const bool hasNext = position < std::prev(FromEasyToHard.end());
  return hasNext ? *std::next(position) : LevelDifficulty::Legend;
}

}  // namespace game
