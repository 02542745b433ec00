#include "game/window/popups/small_popups.h"

#include "base/terms/game_modes.h"
#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/selection/level_provider.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/sound/playback_controller.h"
#include "ui/views/vard_popup.h"

namespace game {

using base::LevelDifficulty;
using base::WindowsId;
using core::ProjectContext;
using platform::ScreensAnalytics;

namespace {
// Adds the sound of a button to an action. Not for the back key, which makes no sound in these popups.
ui::Action WithButtonSound(ui::Action action) {
  return [action = std::move(action)] {
    ui::PlaySound(base::SoundType::Button);
    action();
  };
}

void OpenPopup(ui::WindowsManager& windows, ui::VardPopupData popup) {
  constexpr bool IsPopup = true;
  windows.Open<ui::VardPopupController>(std::move(popup), IsPopup);
}

// Opens a popup with a single button that closes it. `variant` is part of its localization keys.
void OpenFeatureIntroduction(ui::WindowsManager& windows, std::string_view id,
                             std::string_view variant = {}) {
  const std::string textKey = std::string(id) + std::string(variant);
  const auto start = [&windows, id] {
    windows.Back();
    ScreensAnalytics::SendScreenAction(id, "start");
  };
  ScreensAnalytics::SendScreen(id, WindowsId::GameWindow);
  OpenPopup(windows, {.TitleKey = textKey + "_title",
                      .TextKey = textKey + "_text",
                      .ScreenId = std::string(id),
                      .Button1Data = {"common_ok", WithButtonSound(start)},
                      .BackButtonClick = [&windows] { windows.Back(); }});
}

std::string_view FindReason(LevelDifficulty offeredDifficulty) {
  if (offeredDifficulty == LevelDifficulty::Undefined) return "no";
  return offeredDifficulty == LevelDifficulty::Easy ? "fast" : "giant";
}
}  // namespace

void OpenWrongSolutionPopup(ui::WindowsManager& windows, ui::Action onPopupClosed) {
  const auto close = [&windows, onPopupClosed = std::move(onPopupClosed)] {
    ui::Run(onPopupClosed);
    windows.Back();
  };
  const auto showMistakes = [close] {
    ProjectContext::Get<base::ISettings>().SetValue(base::SettingsItemType::AutoCheckMistakes, true);
    close();
  };
  OpenPopup(windows, {.TitleKey = "wrong_solution_title",
                      .TextKey = "wrong_solution_text",
                      .ScreenId = std::string(WindowsId::WrongSolutionWindow),
                      .Button1Data = {"wrong_solution_show", WithButtonSound(showMistakes)},
                      .Button2Data = ui::VardPopupButtonData{"wrong_solution_cancel", WithButtonSound(close)},
                      .BackButtonClick = close});
}

void OpenFastModePopup(ui::WindowsManager& windows) {
  OpenFeatureIntroduction(windows, WindowsId::FastModePopup);
}

void OpenUserProgressPopup(ui::WindowsManager& windows) {
  const auto* progress = ProjectContext::GetInstance<IUserProgressManager>();
  const bool hasNoRanks = progress && !progress->HasRanks();
  OpenFeatureIntroduction(windows, WindowsId::UserProgressPopup, hasNoRanks ? "_plain" : "");
}

void OpenFastGiantDeletePopup(ui::WindowsManager& windows, FastGiantDeleteSettings settings) {
  static constexpr std::string_view Id = WindowsId::FastGiantDeletePopup;
  const LevelDifficulty offeredDifficulty = settings.Difficulty;
  const bool isOffered = offeredDifficulty != LevelDifficulty::Undefined;
  const auto reportAction = [onClick = std::move(settings.OnClick),
                             offeredDifficulty](std::string_view action) {
    ui::Run(onClick);
    ScreensAnalytics::SendScreenAction(Id, action, FindReason(offeredDifficulty));
  };
  const auto createCloseAction = [&windows, reportAction](std::string_view action) {
    return [&windows, reportAction, action] {
      reportAction(action);
      windows.Back();
    };
  };
  const auto startLevel = [&windows, reportAction, offeredDifficulty] {
    reportAction("try");
    StartLevelOfDifficulty(offeredDifficulty, WindowsId::MainMenuWindow, Id);
    // The level is about to replace this screen, so stop accepting input.
    windows.GetTop()->Unsubscribe();
  };
  ScreensAnalytics::SendScreen(Id, "start", FindReason(offeredDifficulty));
  ui::VardPopupData popupData{.TitleKey = "fast_giant_removal_popup_title",
                              .TextKey = "fast_giant_removal_popup_text",
                              .ScreenId = std::string(Id),
                              .BackButtonClick = createCloseAction("back")};
  popupData.Button1Data = {
      isOffered ? "fast_giant_removal_popup_button_try_now" : "fast_giant_removal_popup_button_ok",
      WithButtonSound(isOffered ? ui::Action(startLevel) : createCloseAction("ok"))};
  if (isOffered) popupData.Button2Data = {"common_close", WithButtonSound(createCloseAction("close"))};
  OpenPopup(windows, std::move(popupData));
}

void StartLevelOfDifficulty(LevelDifficulty difficulty, std::string_view screenId, std::string_view popupId) {
  const std::string previousScreenId = std::string(screenId) + "_" + std::string(popupId);
  const auto createSceneData = [difficulty, previousScreenId, screenId = std::string(screenId)] {
    return CrossSceneData{.Config = ProjectContext::Get<LevelProviders>().Default.GetLevelData(
                              base::GameModeHelper::CurrentGameMode, difficulty, base::GameType::Default),
                          .LevelMetaInfo = std::make_shared<DefaultLevelMetaInfo>(),
                          .From = previousScreenId,
                          .StartingGameWindowId = screenId};
  };
  ProjectContext::Get<StartLevelController>().StartLevelWithAds(
      platform::AdsPlacements::GameStartInterstitial, createSceneData);
}

}  // namespace game
