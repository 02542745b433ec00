#include "features/daily/screens/results/lose_screen.h"

#include <algorithm>

#include "base/terms/window_ids.h"
#include "engine/scene/fields.h"
#include "features/daily/daily_challenge_context.h"

namespace daily {

void DailyChallengeLoseScreen::Describe(engine::Fields& fields) {
  DailyChallengeGameResultScreen::Describe(fields);
  fields("restart", _restartButton);
  fields("playContent", _playButtonContent);
}

std::string DailyChallengeLoseScreen::ScreenId() const {
  return std::string(base::WindowsId::DcLoseScreen);
}

void DailyChallengeLoseScreen::OnInit() {
  _playButtonContent->Init(DailyChallengeContext::Get().Settings.PlayButtonContent,
                           DailyChallengePlayButton::Placement::LoseScreen);
}

void DailyChallengeLoseScreen::Open(DailyChallengeLoseScreenSettings settings) {
  _onRestart = settings.OnRestart;
  _mayCloseForRestart = settings.OnCheckForRestart;
  settings.NeedParticles = false;
  settings.NeedHideAnimation = false;
  OpenResult(std::move(settings));
  const int percent = static_cast<int>(std::clamp(Settings().Progress * 100, 0.0f, 100.0f));
  _parts.title->SetKey("dc_losescreen_title", percent);
  DailyChallengeAnalytics::DailyChallengeLoseScreen(GetResultForAnalytics(), percent);
}

void DailyChallengeLoseScreen::ShowLogic(ui::Action onComplete) {
  _playButtonContent->Show();
  DailyChallengeGameResultScreen::ShowLogic(std::move(onComplete));
}

void DailyChallengeLoseScreen::HideLogic(ui::Action onComplete) {
  _playButtonContent->Hide();
  DailyChallengeGameResultScreen::HideLogic(std::move(onComplete));
}

void DailyChallengeLoseScreen::OnSubscribe() {
  DailyChallengeGameResultScreen::OnSubscribe();
  _inputSubscriptions.Listen(_restartButton->Clicked, [this] { OnRestart(); });
  _playButtonContent->Subscribe();
}

void DailyChallengeLoseScreen::OnUnsubscribe() {
  DailyChallengeGameResultScreen::OnUnsubscribe();
  _playButtonContent->Unsubscribe();
}

bool DailyChallengeLoseScreen::OnBackKey() {
  GoToCalendar(LoseScreenAction::back);
  return true;
}

void DailyChallengeLoseScreen::GoToCalendar(LoseScreenAction action) {
  DailyChallengeGameResultScreen::NextLevel();
  DailyChallengeAnalytics::DailyChallengeLoseScreenClose(GetResultForAnalytics().Widgets, action);
  _playButtonContent->OnClick();
}

void DailyChallengeLoseScreen::OnRestart() {
  DailyChallengeAnalytics::DailyChallengeLoseScreenClose(GetResultForAnalytics().Widgets,
                                                         LoseScreenAction::restart);
  DailyChallengeContext::Get().Sounds.Click();
  const bool mayClose = _mayCloseForRestart && _mayCloseForRestart();
  if (mayClose) CloseScreen();
  ui::Run(_onRestart);
}

}  // namespace daily
