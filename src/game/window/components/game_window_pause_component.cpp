/*
 * Keeps two kinds of pause state: a stored flag in the quit data and the cross-scene data, and the
 * running pause, made of the bar's Paused value and the OnPause signal. Pause() sets both and
 * opens the pause window, whose closing callback clears both. PauseBoard() and ResumeBoard()
 * change only the running pause, so using them alone leaves no stored pause behind.
 */
#include "game/window/components/game_window_pause_component.h"

#include "core/services/project_context.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/screen/bar/in_game_bar_controller.h"
#include "ui/sound/playback_controller.h"
#include "ui/texts/localization_extension.h"
#include "ui/transitions/previous_screen.h"
#include "ui/windows/windows_manager.h"

namespace game {

using core::ProjectContext;

// --- pausing without the pause window

void GameWindowPauseComponent::PauseBoard() {
  if (!Level()) return;
  Window().Bar.Model().Paused.Set(true);
  OnPause.Invoke(true);  // BoardController listens to this and pauses the board
}

// Undoes PauseBoard() in reverse order: the listeners of OnPause resume while the bar is still
// marked as paused.
void GameWindowPauseComponent::ResumeBoard() {
  if (!Level()) return;
  OnPause.Invoke(false);
  Window().Bar.Model().Paused.Set(false);
}

// --- pausing with the pause window

// If the game was killed while this level was paused, opens the pause window again. Otherwise, resets the
// stored state, because it may come from another level.
void GameWindowPauseComponent::OnInitialize() {
  if (Window().Settings.IsPause)
    Pause();
  else if (ProjectContext::Get<GameQuitDataSerializationController>().IsPaused())
    SetPauseState(false);
  // Must come after Pause(), which reads this value to tell a restored pause from a new one.
  Window().Settings.IsPause = false;
}

void GameWindowPauseComponent::SetPauseState(bool isPaused) {
  ProjectContext::Get<GameQuitDataSerializationController>().SetIsPaused(isPaused);
  ProjectContext::Get<CrossSceneData>().IsPause = isPaused;
}

// Reads the stored flag, so PauseBoard() alone doesn't block the banner here.
bool GameWindowPauseComponent::IsBannerShowBlocked() const {
  return ProjectContext::Get<GameQuitDataSerializationController>().IsPaused();
}

void GameWindowPauseComponent::PauseButtonClick() {
  ui::PlaySound(base::SoundType::Button);
  ui::FadeOutCurrentScreen(View().engine());
  Pause();
}

void GameWindowPauseComponent::Pause() {
  SetPauseState(true);
  if (!Level()) return;
  PauseBoard();
  OpenPauseWindow();
  View().ResetZoom();
  // A pause restored by OnInitialize() isn't a new one, so it isn't sent to analytics.
  if (!Window().Settings.IsPause) SudokuAnalytics::SendPauseOnAnyGame(Board(), GameType());
}

void GameWindowPauseComponent::OpenPauseWindow() {
  // The callback shares ownership of the board, so the end of the pause can still be sent to
  // analytics if the level is gone when the window closes. ResumeBoard() then does nothing.
  const std::shared_ptr<BoardModel> board = Level()->BoardController().Model();
  const auto onWindowClosed = [this, board](bool wasAdShown, const std::string& closedBy) {
    SetPauseState(false);
    ResumeBoard();
    SudokuAnalytics::SendPauseOffAnyGame(*board, GameType(), wasAdShown, closedBy);
  };
  PauseWindowControllerSettings settings = CreatePauseWindowSettings();
  settings.OnWindowClosed = WhileAlive(onWindowClosed);
  constexpr bool IsPopup = true;
  Window().Windows.Open<PauseWindowController>(std::move(settings), IsPopup);
}

PauseWindowControllerSettings GameWindowPauseComponent::CreatePauseWindowSettings() const {
  const InGameBarModel& bar = Window().Bar.Model();
  const int timeLimit = Board().Config().TimeLimit;
  const float playTime = bar.PlayTime.Value();
  const bool isTimeLimited = timeLimit > 0;
  // With a limit, the window shows the time that is left: a limit of 600 and a play time of 150
  // give 450. Without a limit, it shows 150.
  return {.Time = isTimeLimited ? static_cast<float>(timeLimit) - playTime : playTime,
          .Mistakes = base::Format("{0}/{1}", bar.Mistakes.Value(), bar.MaxMistakes.Value()),
          .Difficulty = ui::ToLocalizationKeyWinScreen(bar.Difficulty.Value()),
          .HideMistakesLimit = !bar.MistakesEnabled.Value()};
}

// --- input of the window

void GameWindowPauseComponent::Subscribe() {
  PausedPopupController& popup = *View().Messages().PausedPopup;
  if (!Window().IsAutocompleting()) _pausedPopupClosed = popup.Closed.Subscribe([this] { ResumeBoard(); });
  if (!Window().UnpauseOnSubscribe) return;
  Window().UnpauseOnSubscribe = false;
  // Comes after the subscription above, so that a Closed signal raised by this call reaches
  // ResumeBoard().
  popup.Close();
}

void GameWindowPauseComponent::OnEscape() {
  const bool isLevelOver = Window().LostGame || Window().WonGame;
  if (isLevelOver || !Window().IsEscButtonActive) return;
  // The order decides what one press does. The theme selector is tried first, then the top
  // message, and the level is paused only if neither call returns true.
  if (View().Header().CloseThemeSelector() || View().Messages().CloseTop()) return;
  View().Tooltips().CloseActiveTooltip();
  PauseButtonClick();
}

}  // namespace game
