#include "features/ranks/rules/user_progress_manager.h"

namespace ranks {

UserProgressManager::UserProgressManager(UserProgressChoice choice, UserProgressSettings settings,
                                         base::Path file)
    : _type(choice.Type), _settings(std::move(settings)) {
  if (_type == UserProgressType::None) return;
  _lastData = _file.emplace(std::move(file)).Get();
  if (choice.IsNewPlayer) OnboardingPopupShowed();
}

UserProgressWidgetData UserProgressManager::GetWidgetData() const {
  return {.Now = _file ? _file->Get() : _lastData, .Last = _lastData, .Settings = _settings};
}

std::map<base::LevelDifficulty, int> UserProgressManager::GetDifficultiesExperience() const {
  if (Type() == UserProgressType::None) return {};
  return _settings.Experience;
}

std::optional<game::FeatureAnalytics::Rank> UserProgressManager::Analytics() const {
  if (Type() == UserProgressType::None) return std::nullopt;
  return game::FeatureAnalytics::Rank{Experience(), Rank()};
}

void UserProgressManager::OnboardingPopupShowed() {
  if (!_file) return;
  _file->Change([](UserProgressData& data) { data.PopupShowed = true; });
  OnboardingCompleted.Invoke();
}

void UserProgressManager::OnLevelResolved(base::LevelDifficulty difficulty) {
  if (Type() != UserProgressType::None) AddExperience(_settings.GetDifficultyExperience(difficulty));
}

void UserProgressManager::ForgetLastExperienceGain() {
  if (_file) _lastData = _file->Get();
}

void UserProgressManager::AddExperienceDebug(int value) {
  if (!_file) return;
  AddExperience(value);
  ForgetLastExperienceGain();
  ChangedByDebugMenu.Invoke();
}

void UserProgressManager::AddExperience(int value) {
  _lastData = _file->Get();
  _file->Change([&](UserProgressData& data) {
    data.Experience += value;
    data.ExperienceInRank += value;
    while (data.ExperienceInRank >= _settings.ExperienceToNextRank(data.Rank)) {
      data.ExperienceInRank -= _settings.ExperienceToNextRank(data.Rank);
      ++data.Rank;
    }
  });
}

}  // namespace ranks
