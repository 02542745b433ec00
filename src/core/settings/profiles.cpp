#include "core/settings/profiles.h"

#include "base/number_text.h"
#include "base/terms/constants.h"
#include "base/terms/keys.h"
#include "base/text.h"

namespace core {

template <>
struct JsonRecord<GameProfileSaveData> {
  static constexpr std::tuple Fields{
      JsonField{"TotalFinishedLevels", &GameProfileSaveData::TotalFinishedLevels},
      JsonField{"TotalFinishedDcLevels", &GameProfileSaveData::TotalFinishedDcLevels},
      JsonField{"TotalFinishedMainLevels", &GameProfileSaveData::TotalFinishedMainLevels},
      JsonField{"TotalFinishedSecretLevels", &GameProfileSaveData::TotalFinishedSecretLevels}};
};

namespace {
std::string FormatPackedDate(base::DateTime date) {
  return std::to_string(base::ToPackedDate(date));
}
}  // namespace

GameProfileManager::GameProfileManager(base::Path file, const IDataProvider& store) : _file(std::move(file)) {
  _file.ImportOldValues(
      [&](Data& data) { data = store.GetValue<Data>(base::KeyValueConsts::GameProfileKey); });
}

bool GameProfileManager::SetCounter(int Data::*counter, int count) {
  if (_file.Get().*counter == count) return false;
  _file.Change([&](Data& data) { data.*counter = count; });
  return true;
}

void GameProfileManager::SetTotalFinishedLevels(int count) {
  if (SetCounter(&Data::TotalFinishedLevels, count))
    TotalFinishedLevelsForLoChanged.Invoke(TotalFinishedLevelsForLo());
}
void GameProfileManager::SetTotalFinishedDcLevels(int count) {
  SetCounter(&Data::TotalFinishedDcLevels, count);
}
void GameProfileManager::SetTotalFinishedMainLevels(int count) {
  SetCounter(&Data::TotalFinishedMainLevels, count);
}
void GameProfileManager::SetTotalFinishedSecretLevels(int count) {
  SetCounter(&Data::TotalFinishedSecretLevels, count);
}

unsigned GameProfileManager::TotalFinishedLevelsForLo() const {
  return static_cast<unsigned>(TotalFinishedDcLevels() + TotalFinishedMainLevels() +
                               TotalFinishedSecretLevels());
}

std::string GameProfileManager::ToString() const {
  return base::Format(
      "TotalFinishedLevels = {0}, TotalFinishedDcLevels = {1}, "
      "TotalFinishedMainLevels = {2}, TotalFinishedSecretLevels = {3}",
      TotalFinishedLevels(), TotalFinishedDcLevels(), TotalFinishedMainLevels(), TotalFinishedSecretLevels());
}

UserProfileManager::UserProfileManager(base::Path file, const IDataProvider& store) : _file(std::move(file)) {
  _file.ImportOldValues([&](UserProfileSaveData& data) {
    if (const auto date = store.TryGetValue<base::DateTime>(base::KeyValueConsts::InstallDateKey))
      data.InstallDate = FormatPackedDate(*date);
    data.LevelAttempt = store.GetValue<int>(base::ModuleConstants::Ads::LevelAttemptKey);
  });
}

base::DateTime UserProfileManager::InstallDate() const {
  return base::FromPackedDate(base::ParseNumber<std::int64_t>(_file.Get().InstallDate).value_or(0));
}

void UserProfileManager::SetInstallDate(base::DateTime date) {
  _file.Change([&](UserProfileSaveData& data) { data.InstallDate = FormatPackedDate(date); });
}

void UserProfileManager::SetLevelAttempt(int count) {
  _file.Change([&](UserProfileSaveData& data) { data.LevelAttempt = count; });
}

void UserProfileManager::ClearAllUserData() {
  _file.Change([](UserProfileSaveData& data) { data = {}; });
}

}  // namespace core
