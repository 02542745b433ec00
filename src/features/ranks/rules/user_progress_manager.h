// Stores the player's experience points and rank. Wins don't earn any points until OnboardingPopupShowed()
// has been called.
#pragma once

#include "core/saves/save_file.h"
#include "features/ranks/rules/user_progress_choice.h"
#include "features/ranks/rules/user_progress_widget_data.h"
#include "game/analytics/feature_analytics.h"
#include "game/flow/hooks/feature_games.h"

namespace ranks {

class UserProgressManager final : public game::IUserProgressManager {
 public:
  // If `choice` has no type, the feature is off and the file isn't touched.
  UserProgressManager(UserProgressChoice choice, UserProgressSettings settings, base::Path file);

  UserProgressType Type() const { return _file && _file->Get().PopupShowed ? _type : UserProgressType::None; }
  int Experience() const { return _file ? _file->Get().Experience : -1; }
  int Rank() const { return _file ? _file->Get().Rank : -1; }
  UserProgressWidgetData GetWidgetData() const;
  bool ShowsOnlyExperience() const override { return _type == UserProgressType::Experience; }
  // GetDifficultiesExperience and Analytics return empty results while Type() is None.
  std::map<base::LevelDifficulty, int> GetDifficultiesExperience() const override;
  std::optional<game::FeatureAnalytics::Rank> Analytics() const;

  bool NeedToShowOnboardingPopup() const { return _file && !_file->Get().PopupShowed; }
  void OnboardingPopupShowed();
  base::Signal<> OnboardingCompleted;

  void OnLevelResolved(base::LevelDifficulty difficulty);  // called when any Sudoku level is won
  void ForgetLastExperienceGain();  // prevents later win screens from animating the last gain

  // --- Currently unused
  void AddExperienceDebug(int value);  // without an animation
  base::Signal<> ChangedByDebugMenu;

 private:
  void AddExperience(int value);

  UserProgressType _type;
  UserProgressSettings _settings;
  std::optional<core::SaveFile<UserProgressData>> _file;  // set unless the feature is off
  UserProgressData _lastData;                             // before the last win
};

}  // namespace ranks
