// The header of the game window: the title or the score, the streak, and the theme selector with its badge
// and tutorial.
#pragma once

#include "base/terms/game_terms.h"
#include "game/window/views/game_window_score_view.h"
#include "ui/controls/logo_view.h"
#include "ui/theme_selector/theme_selector_popup.h"

namespace game {

class GameWindowHeader {
 public:
  // Fields:
  //   title, score   the title, and the score that can replace it
  //   streak, themeSelector, styleBadge, styleTutor
  void Describe(engine::Fields& fields);
  void Initialize(bool isScoreShown);

  // Shows the title of a seasonal event in its levels. Other levels keep the title of the layout.
  void UpdateTitle(base::GameType gameType);
  GameWindowScoreView& ScoreView() const { return *_scoreView; }
  void ShowScoreInsteadOfTitle(bool isShown);
  void SetDiffProgressStreak(int streak);  // hidden below 2

  void ShowThemeSelector();
  bool CloseThemeSelector();  // returns false if it wasn't open
  void PlayStyleTutorialIfDue();
  void StopStyleTutorial();

 private:
  base::Ref<ui::LogoView> _title;
  base::Ref<GameWindowScoreView> _scoreView;
  base::Ref<ui::LocalizedText> _diffProgressStreakText;
  base::Ref<ui::ThemeSelectorPopupController> _themeSelectorPopup;
  base::Ref<ui::StyleBadgeController> _styleBadge;
  base::Ref<ui::StyleTutorController> _styleTutorController;
  base::Subscription _languageSubscription;  // updates the title when the language changes
};

}  // namespace game
