/*
 * Takes a lost level from a delayed video offer to one of its outcomes. All callbacks of one loss
 * share a Loss object, whose state moves from Lost to SecondChanceGranted to Continued, so
 * repeated reports can't grant or continue twice. A declined offer leads to a confirmation, the
 * menu, the difficulty sheet or a restart. The confirmation and the sheet can both lead back to a
 * new offer for the same loss. Stop() cancels a waiting offer and ends the lifetime that the other
 * callbacks are bound to.
 */
#include "game/flow/end/game_over_controller.h"

#include <stdexcept>

#include "base/terms/constants.h"
#include "base/terms/window_ids.h"
#include "core/scene/frames.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "game/flow/end/are_you_sure_controller.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/scene_helper.h"
#include "game/flow/start/difficulty_sheet.h"
#include "game/flow/start/start_level_controller.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/popups/simple_popup.h"

namespace game {

using base::GameType;
using base::WindowsId;
using platform::AdsPlacements;
using platform::RewardedState;
using platform::ScreensAnalytics;

namespace {
constexpr std::string_view RestartId = "game_over_restart";
}  // namespace

std::string_view GetGameOverRewardKey(const ILevelMetaInfo* info) {
  switch (GameTypeOf(info)) {
    case GameType::Default:
      return AdsPlacements::GameOverRewarded;
    case GameType::DailyChallenge:
      return AdsPlacements::GameOverRewardedDc;
    case GameType::LiveOps:
      return AdsPlacements::GameOverRewardedLiveOps;
    case GameType::EventsLimited:
      return IsCrocoQuest(info) ? AdsPlacements::GameOverRewardedCrocoQuestMistakes
                                : AdsPlacements::GameOverRewardedLiveOps;
    case GameType::SudokuOfTheDay:
      return AdsPlacements::GameOverRewardedSudokuOfTheDay;
    // The key is looked up only when the delayed offer runs, so for an unsupported type the
    // exception comes from there and not from Failed().
    default:
      throw std::out_of_range("this type of game has no second chance after a loss");
  }
}

void GameOverController::OfferSecondChanceLater(const LossPtr& loss, bool ignoresTaps) {
  // At most one offer waits at a time. A new one replaces it and starts the full pause again.
  _delayedOffer.Stop();
  const auto offerSecondChance = [this, loss, ignoresTaps] {
    // The popup opens over the number pad, which the player may still be tapping. Ignore these taps.
    if (ignoresTaps) _services.Windows.engine().GetInput().IgnorePressesUntilPause();
    OfferSecondChance(loss);
  };
  _delayedOffer =
      core::InvokeAction(offerSecondChance, base::AnimationConstants::PauseBeforeLose, core::RealTime::Yes);
}

// Offers the player a second chance in return for watching a video. They get it even if they leave the scene
// during the video. If they already have the second chance, just continues the level.
void GameOverController::OfferSecondChance(const LossPtr& loss) {
  using Report = platform::RewardReport;
  if (loss->State != LossState::Lost) return ContinueLevel(*loss);
  const auto onReport = [this, loss](const Report& report) { OnRewardedState(loss, report.State); };
  // Doesn't capture the controller, because the report may arrive after it's gone. It grants the
  // second chance but doesn't continue the level, so OnRewardedPopupClosed isn't run.
  const auto onReportAfterLeaving = [loss](const Report& report) {
    TryGrantSecondChance(*loss, report.State);
  };
  _services.Rewarded.GetReward(GetGameOverRewardKey(loss->Settings.LevelMetaInfo.get()),
                               _lifetime.WhileAlive(onReport, onReportAfterLeaving));
}

// Grants the second chance if the video was watched. Also does so after an error, because that isn't the
// player's fault.
void GameOverController::TryGrantSecondChance(Loss& loss, RewardedState state) {
  const bool hasEarnedSecondChance = state == RewardedState::CompletedAd || state == RewardedState::Error;
  // Several reports can arrive for one offer. After the first grant the state is no longer Lost,
  // so OnSecondChance runs once for each loss.
  if (loss.State != LossState::Lost || !hasEarnedSecondChance) return;
  ScreensAnalytics::SendScreenAction(WindowsId::GameOverWindow, "second_chance");
  ui::Run(loss.Settings.OnSecondChance);
  loss.State = LossState::SecondChanceGranted;
}

void GameOverController::ContinueLevel(Loss& loss) {
  // Both ClosedPopup and FinallyDone can report the end of the same offer. The second one stops
  // here.
  if (loss.State == LossState::Continued) return;
  loss.State = LossState::Continued;
  ui::Run(loss.Settings.OnRewardedPopupClosed);
}

// Continues the level only when the offer has ended, because its popup may still cover the board.
void GameOverController::OnRewardedState(const LossPtr& loss, RewardedState state) {
  using enum RewardedState;
  if (state == PopupShown) _services.Screens.SetActiveScreenToModule(std::string(WindowsId::GameOverWindow));
  TryGrantSecondChance(*loss, state);
  // After a watched video, CompletedAd only grants the second chance, and ClosedPopup or
  // FinallyDone then continues the level. Error does both in one call, because it grants the
  // second chance and also counts as the end.
  const bool hasOfferEnded = state == ClosedPopup || state == FinallyDone || state == Error;
  if (loss->State != LossState::Lost && hasOfferEnded) return ContinueLevel(*loss);
  // ClosedPopup alone isn't a refusal. While the loss is still Lost, only FinallyDone settles that
  // no second chance was earned.
  const bool isOfferDeclined = loss->State == LossState::Lost && state == FinallyDone;
  if (!isOfferDeclined) return;
  ScreensAnalytics::SendScreenAction(WindowsId::GameOverWindow, platform::ScreenAction::new_game);
  OnFinallyDone(loss);
}

void GameOverController::OnFinallyDone(const LossPtr& loss) {
  const ILevelMetaInfo* info = loss->Settings.LevelMetaInfo.get();
  // The confirmation comes before the choices below, so when it's enabled, a default level opens
  // it instead of the difficulty sheet. A Croco Quest or puzzle of the day level isn't supported
  // and skips it.
  const bool mustConfirm = _services.AreYouSure.Enabled && AreYouSureController::IsSupported(loss->Settings);
  if (mustConfirm) return OpenAreYouSurePopup(loss);
  if (IsCrocoQuest(info)) return core::ProjectContext::Get<SceneHelper>().ReturnToMenu();
  if (GameTypeOf(info) == GameType::Default) return OpenSelector(loss);
  // Reached by the remaining kinds, such as a daily challenge, which have no difficulty to choose.
  RestartCurrentGame();
}

void GameOverController::OpenAreYouSurePopup(const LossPtr& loss) {
  const auto reportAction = [](std::string_view action) {
    ScreensAnalytics::SendScreenAction(WindowsId::AreYouSurePoup, action);
  };
  // Serves both the "no" button and the back button, which differ only in the reported action. The
  // popup is closed first, so that the new offer doesn't open on top of it.
  const auto offerAgain = [this, loss, reportAction](std::string_view action) {
    reportAction(action);
    _services.Windows.Back();
    OfferSecondChance(loss);
  };
  const auto restart = [this, reportAction] {
    reportAction("yes");
    RestartCurrentGame();
  };
  ScreensAnalytics::SendScreen(WindowsId::AreYouSurePoup, WindowsId::GameOverWindow);
  ui::OpenSimplePopup(_services.Windows,
                      {.TitleKey = "second_chance_popup_title",
                       .DescriptionKey = "second_chance_popup_body",
                       .Picture = "popups/start_over",
                       .ScreenId = std::string(WindowsId::AreYouSurePoup),
                       .Button1Data = {"second_chance_popup_button_no", [offerAgain] { offerAgain("no"); }},
                       .Button2Data = ui::VardPopupButtonData{"second_chance_popup_button_yes", restart},
                       .BackButtonClick = [offerAgain] { offerAgain("back"); }});
}

void GameOverController::OpenSelector(const LossPtr& loss) {
  auto sheet = MakeDifficultySheet(loss->Settings.GameMode, std::string(WindowsId::SelectDifficultyWindow));
  // IsProgressExist makes the sheet record this level as lost when the player restarts it or starts another.
  sheet.IsProgressExist = true;
  sheet.RestartEnabled = true;
  sheet.IsProgressLost = true;
  sheet.AdsInterstitialPlacement = AdsPlacements::GameRestartInterstitial;
  // The loss is still Lost at this point, so cancelling the sheet leads to another offer after the
  // usual pause. Taps aren't ignored this time, because the player comes from the sheet and not
  // from the number pad.
  sheet.OnCancel = _lifetime.WhileAlive([this, loss] { OfferSecondChanceLater(loss); });
  constexpr bool IsPopup = true;
  ui::OpenFor(_services.Windows, std::move(sheet), IsPopup);
}

void GameOverController::RestartCurrentGame() {
  // The data is built when the callback runs, not when the restart is requested. From is changed
  // on a local object, which is then returned.
  _services.StartLevel.RestartLevelWithAds(AdsPlacements::GameRestartInterstitial, [] {
    CrossSceneData restartedLevel = core::ProjectContext::Get<CrossSceneData>().Restarted();
    restartedLevel.From = RestartId;
    return restartedLevel;
  });
}

}  // namespace game
