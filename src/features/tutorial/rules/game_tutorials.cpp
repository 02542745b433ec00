/*
 * Chooses one of two sets of tutorial rules by game type and lets it decide, show and report
 * completion. TryShowTutorial shows a tutorial only if the chosen rules need one, so its result is
 * true only if a tutorial was both due and shown. The standard rules respond to PreGame and keep
 * completion per mode in a shared provider. The puzzle of the day responds to InGame and relies on
 * an object that is looked up on each call.
 */
#include "features/tutorial/rules/game_tutorials.h"

#include "menu/features.h"
#include "ui/windows/windows_by_record.h"

namespace tutorial {

using base::GameMode;
using base::GameType;
using game::TutorialData;
using game::TutorialShowType;

// --- rules of a mode

bool StandardTutorialController::IsTutorialNeeded(GameMode mode, TutorialShowType type) const {
  return type == TutorialShowType::PreGame && !IsTutorialComplete(mode);
}

bool StandardTutorialController::IsTutorialComplete(GameMode mode) const {
  return _services.CompletedTutorials.IsTutorialComplete(mode);
}

bool StandardTutorialController::ShowTutorial(const TutorialData& data) const {
  const menu::TutorialWindowSettings settings{
      .GameMode = data.GameMode, .RefererWindowId = data.ScreenId, .OnComplete = data.OnComplete};
  // The content check comes first, so a mode without a layout opens no window.
  const bool isShown = _services.Contents.HasContent(base::GetTutorialType(data.GameMode)) &&
                       ui::OpenFor(*data.WindowsManager, settings, ui::AsPopup);
  // Runs even if isShown is false, so a mode without content is also marked and isn't tried before
  // each level. The mark is set on opening, not when the player reaches the last page.
  _services.CompletedTutorials.SetTutorialCompleteState(data.GameMode, true);
  return isShown;
}

// --- tutorial of the puzzle of the day

bool SudokuOfTheDayGameWindowTutorialController::IsTutorialNeeded(GameMode mode,
                                                                  TutorialShowType type) const {
  return type == TutorialShowType::InGame && !IsTutorialComplete(mode);
}

bool SudokuOfTheDayGameWindowTutorialController::IsTutorialComplete(GameMode) const {
  // Without a tutorial object the answer is "complete", so IsTutorialNeeded returns false and
  // nothing tries to show it. The mode plays no part here.
  const auto* dailyTutorial = _findTutorial();
  return !dailyTutorial || dailyTutorial->IsTutorialCompleted();
}

bool SudokuOfTheDayGameWindowTutorialController::ShowTutorial(const TutorialData& data) const {
  auto* dailyTutorial = _findTutorial();
  if (dailyTutorial)
    dailyTutorial->ShowTutorial(*data.WindowsManager, data.ScreenId, data.OnComplete,
                                platform::StatusBarStyle::Default);
  return dailyTutorial;
}

// --- GameTutorials

const ITutorialController& GameTutorials::GetController(GameType gameType) const {
  if (gameType == GameType::SudokuOfTheDay) return _puzzleOfTheDay;
  return _standard;
}

bool GameTutorials::TryShowTutorial(const TutorialData& data, GameType gameType, TutorialShowType type) {
  const ITutorialController& controller = GetController(gameType);
  return controller.IsTutorialNeeded(data.GameMode, type) && controller.ShowTutorial(data);
}

bool GameTutorials::IsTutorialComplete(GameMode mode, GameType gameType) const {
  return GetController(gameType).IsTutorialComplete(mode);
}

}  // namespace tutorial
