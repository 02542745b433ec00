#include "game/window/views/game_window_header.h"

#include "core/services/project_context.h"
#include "core/settings/profiles.h"
#include "game/window/window_features.h"

namespace game {

void GameWindowHeader::Describe(engine::Fields& fields) {
  fields("title", _title);
  fields("score", _scoreView);
  fields("streak", _diffProgressStreakText);
  fields("themeSelector", _themeSelectorPopup);
  fields("styleBadge", _styleBadge);
  fields("styleTutor", _styleTutorController);
}

void GameWindowHeader::Initialize(bool isScoreShown) {
  _themeSelectorPopup->Init();
  ShowScoreInsteadOfTitle(isScoreShown);
}

void GameWindowHeader::ShowScoreInsteadOfTitle(bool isShown) {
  _scoreView->node().SetActive(isShown);
  _title->node().SetActive(!isShown);
}

void GameWindowHeader::UpdateTitle(base::GameType gameType) {
  const auto* eventTexts = core::ProjectContext::GetInstance<ILiveOpsLocalization>();
  if (!eventTexts || gameType != base::GameType::LiveOps) return;
  auto& localization = core::ProjectContext::Get<ui::LocalizationController>();
  const auto showEventTitle = [this, eventTexts, &localization] {
    _title->SetEventTitle(eventTexts->GetEventTitle(localization.IsArabic()));
  };
  _languageSubscription = localization.OnLanguageChange.Subscribe(showEventTitle);
  showEventTitle();
}

// Opens the theme selector. It also offers digit styles, so the badge that draws attention to them is no
// longer needed.
void GameWindowHeader::ShowThemeSelector() {
  StopStyleTutorial();
  _themeSelectorPopup->Show();
  ui::StylesController* styles = ui::FindOfferedStyles();
  if (!styles) return;
  styles->MarkBadgeAsSeen();
  const auto& profile = core::ProjectContext::Get<core::GameProfileManager>();
  const bool isOpenedBeforeTutorial = profile.TotalFinishedLevels() < 1;
  if (isOpenedBeforeTutorial) styles->MarkTutorialAsSeen();
  _styleBadge->UpdatedState();
}

bool GameWindowHeader::CloseThemeSelector() {
  if (!_themeSelectorPopup->IsShown()) return false;
  _themeSelectorPopup->Close();
  return true;
}

void GameWindowHeader::PlayStyleTutorialIfDue() {
  if (_styleTutorController) _styleTutorController->CheckAnimation();
}

void GameWindowHeader::StopStyleTutorial() {
  if (_styleTutorController) _styleTutorController->StopAnimation();
}

void GameWindowHeader::SetDiffProgressStreak(int streak) {
  constexpr int MinStreak = 2;
  _diffProgressStreakText->node().SetActive(streak >= MinStreak);
  _diffProgressStreakText->SetKey("game_screen_streak", streak);
}

}  // namespace game
