#include "game/window/components/game_window_pause_component.h"

#include "core/services/project_context.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/screen/bar/in_game_bar_controller.h"
#include "ui/sound/playback_controller.h"
#include "ui/texts/localization_extension.h"
#include "ui/windows/windows_manager.h"

namespace game {

using core::ProjectContext;

// --- pausing without the pause window

void GameWindowPauseComponent::PauseBoard() {
  if (!Level()) return;
  Window().Bar.Model().Paused.Set(true);
  OnPause.Invoke(true);  // BoardController listens to this and pauses the board
}

void GameWindowPauseComponent::ResumeBoard() {
  if (!Level()) return;
  OnPause.Invoke(false);
  Window().Bar.Model().Paused.Set(false);
}

// --- pausing with the pause window

// If the game was killed while this level was paused, opens the pause window again. Otherwise, clears the
// stored information that a level was paused.
void GameWindowPauseComponent::OnInitialize() {
  if (Window().Settings.IsPause)
    Pause(/*isSilent*/ true);
  else if (ProjectContext::Get<GameQuitDataSerializationController>().IsPaused())
    SetPauseState(false);
  Window().Settings.IsPause = false;
}

void GameWindowPauseComponent::SetPauseState(bool isPaused) {
  ProjectContext::Get<GameQuitDataSerializationController>().SetIsPaused(isPaused);
  ProjectContext::Get<CrossSceneData>().IsPause = isPaused;
}

bool GameWindowPauseComponent::IsBannerShowBlocked() const {
  return ProjectContext::Get<GameQuitDataSerializationController>().IsPaused();
}

void GameWindowPauseComponent::Pause(bool isSilent) {
  if (!isSilent) ui::PlaySound(base::SoundType::Button);
  SetPauseState(true);
  if (!Level()) return;
  PauseBoard();
  OpenPauseWindow();
  View().ResetZoom();
  if (!Window().Settings.IsPause) SudokuAnalytics::SendPauseOnAnyGame(Board(), GameType());
}

void GameWindowPauseComponent::OpenPauseWindow() {
  PauseWindowControllerSettings settings = MakePauseWindowSettings();
  settings.OnWindowClosed = WhileAlive(
      [this, board = Level()->BoardController().Model()](bool interstitialShown, const std::string& type) {
        SetPauseState(false);
        ResumeBoard();
        SudokuAnalytics::SendPauseOffAnyGame(*board, GameType(), interstitialShown, type);
      });
  Window().Windows.Open<PauseWindowController>(std::move(settings), /*isPopup*/ true);
}

PauseWindowControllerSettings GameWindowPauseComponent::MakePauseWindowSettings() const {
  const InGameBarModel& bar = Window().Bar.Model();
  const auto timeLimit = static_cast<float>(Board().Config().TimeLimit);
  return {.Time = timeLimit < 1 ? bar.PlayTime.Value() : timeLimit - bar.PlayTime.Value(),
          .Mistakes = base::Format("{0}/{1}", bar.Mistakes.Value(), bar.MaxMistakes.Value()),
          .Difficulty = ui::ToLocalizationKeyWinScreen(bar.Difficulty.Value()),
          .HideMistakesLimit = !bar.MistakesEnabled.Value()};
}

// --- input of the window

void GameWindowPauseComponent::Subscribe() {
  PausedPopupController& popup = View().PausedPopup();
  if (!Window().IsAutocompleting()) _pausedPopupClosed = popup.Closed.Subscribe([this] { ResumeBoard(); });
  if (!Window().UnpauseOnSubscribe) return;
  Window().UnpauseOnSubscribe = false;
  popup.Close();
}

void GameWindowPauseComponent::OnEscape() {
  if (Window().LostGame || Window().WonGame || !Window().IsEscButtonActive) return;
  if (View().CloseTopMessage()) return;
  View().Tooltips().CloseActiveTooltip();
  Pause(/*isSilent*/ false);
}

}  // namespace game
