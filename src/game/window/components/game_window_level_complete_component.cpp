/*
 * Handles the end of a level and passes the outcome to the OnWin or OnLose callback in the
 * window's settings. A win first waits for a record animation and then for autocomplete before the
 * win screen is requested. A loss stops input at once and hands over callbacks for a second
 * chance, which still have an effect after this component has been destroyed.
 */
#include "game/window/components/game_window_level_complete_component.h"

#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/window/components/win_screen_settings.h"
#include "game/window/hint/smart_hint_controller.h"
#include "game/window/window_features.h"
#include "ui/transitions/previous_screen.h"

namespace game {

using base::GameType;
using core::ProjectContext;

namespace {
// The attempts component withdraws the delay under the same id, so the two must match.
const std::string SleepRequesterId(base::WindowsId::GameWindow);

// Players who return to a lost level after a long absence are taken to the menu. This delay leaves time to
// report the loss first.
void DelayReturnToMenuAfterAbsence() {
  constexpr float DelaySeconds = 0.02f;
  ProjectContext::Get<SleepController>().AddForceQuitDelayRequest(SleepRequesterId, DelaySeconds);
}
}  // namespace

void GameWindowLevelCompleteComponent::OnInitialize() {
  Listen(Level()->Resolved, [this] { OnResolved(); });
  Listen(Level()->Failed, [this](FailReason reason) { OnFailed(reason); });
  Listen(Level()->WrongSolution, [this](const CellChangedMeta*) { WrongSolution.Invoke(); });
}

// Covers a lost level that is left without a second chance, which would otherwise keep its delay
// request.
void GameWindowLevelCompleteComponent::OnUnInitialize() {
  ProjectContext::Get<SleepController>().RemoveForceQuitDelayRequest(SleepRequesterId);
}

// --- won

void GameWindowLevelCompleteComponent::OnResolved() {
  auto* bestScores = ProjectContext::GetInstance<IBestScoresController>();
  const bool isRecordAnimated =
      bestScores && bestScores->RecordWasBeaten() && bestScores->RecordAnimationInProgress();
  if (!isRecordAnimated) return CompleteAfterAutocomplete();
  _recordAnimation = bestScores->RecordAnimationCompleted.Subscribe([this] {
    // End the subscription first, so that a later record animation can't complete the level again.
    _recordAnimation.Dispose();
    CompleteAfterAutocomplete();
  });
}

void GameWindowLevelCompleteComponent::CompleteAfterAutocomplete() {
  constexpr bool IsAnimating = false;
  // The component can outlive the level, so WhileAlive() isn't enough and the level is checked
  // too.
  const auto completeLevel = [this] {
    if (Level()) CompleteLevel();
  };
  Board().AddConditionedBoardStateListener(BoardState::AutocompleteAnimation, IsAnimating,
                                           WhileAlive(completeLevel));
}

void GameWindowLevelCompleteComponent::CompleteLevel() {
  // A daily challenge gets its picture later, in closeBoard, which captures the screen just before
  // Win is raised.
  if (GameType() != GameType::DailyChallenge) CaptureBoard();
  const std::shared_ptr<IWinScreenSettings> winScreen = CreateWinScreenSettings(Window());
  // Sharing ownership of the settings keeps them alive until this runs, and the picture goes into
  // the same object that OnWin received.
  const auto closeBoard = WhileAlive([this, winScreen] {
    if (!Level()) return;
    if (auto* dailyChallenge = dynamic_cast<SudokuDailyChallengeWinScreenSettings*>(winScreen.get()))
      dailyChallenge->SolvedLevel = ui::CaptureScreen(View().engine());
    Win.Invoke();
  });
  const auto hideBanner = WhileAlive([this] { WinHideBanner.Invoke(); });
  Window().Settings.OnWin(WinScreenTypeOf(GameType()), winScreen, closeBoard, hideBanner);
}

void GameWindowLevelCompleteComponent::CaptureBoard() {
  IBoardView& board = Level()->BoardController().View();
  // The selection is cleared only for the snapshot and restored afterwards.
  board.Cells().ClearSelection(DeselectCell, CellModifier::None);
  View().CaptureWinSnapshot(board);
  board.Cells().SelectCurrentCell();
}

// --- lost

void GameWindowLevelCompleteComponent::OnFailed(FailReason reason) {
  StopInput();
  View().SetZoomEnabled(false);
  View().Tooltips().CloseActiveTooltip();
  if (SmartHintController* hintPanel = View().SmartHintPanel()) hintPanel->HideBubble();
  // A further failure of a lost level still stops input, but isn't reported again and opens no
  // second offer. ContinueLostLevel() resets the flag, so a loss after a second chance counts as a
  // new one.
  if (Window().LostGame) return;
  Window().LostGame = true;
  SudokuAnalytics::SendLoseGame(Board(), GameType(), reason);
  DelayReturnToMenuAfterAbsence();
  Window().Settings.OnLose(CreateGameOverSettings(reason));
}

GameOverSettings GameWindowLevelCompleteComponent::CreateGameOverSettings(FailReason reason) {
  // The callbacks below hold their own copy of this, because the window may have no level by the
  // time the player accepts the offer.
  const LostLevel lostLevel{.Board = Level()->BoardController().Model(),
                            .LevelMetaInfo = Window().Settings.LevelMetaInfo,
                            .FailReason = reason};
  const auto continueLevel = [this, lostLevel] { OnSecondChance.Invoke(lostLevel); };
  const auto continueAfterLeaving = [lostLevel] { ApplySecondChanceToSaveFile(lostLevel); };
  // While this component exists, the signal leads to the attempts component, which checks whether
  // the level is still open. Afterwards, the second action updates the saved game directly.
  return {.LevelMetaInfo = lostLevel.LevelMetaInfo,
          .GameMode = Board().Config().Mode,
          .FailReason = reason,
          .OnSecondChance = WhileAlive(continueLevel, continueAfterLeaving),
          .OnRewardedPopupClosed = WhileAlive([this] { RewardedPopupClosed(); })};
}

void GameWindowLevelCompleteComponent::RewardedPopupClosed() {
  // Ends the stop that began in OnFailed() and was repeated in ContinueLostLevel(). The level may
  // have ended while the popup was open, so the timer starts only if there still is one.
  ResumeInput();
  if (Level()) Level()->StartTimer();
}

}  // namespace game
