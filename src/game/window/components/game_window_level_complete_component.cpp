#include "game/window/components/game_window_level_complete_component.h"

#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/window/hint/smart_hint_controller.h"
#include "game/window/views/win_game_field_root.h"
#include "game/window/window_features.h"

namespace game {

using base::GameType;
using core::ProjectContext;

namespace {
const std::string SleepRequesterId(base::WindowsId::GameWindow);

// Players who return to a lost level after a long absence are taken to the menu. This delay leaves time to
// report the loss first.
void DelayReturnToMenuAfterAbsence() {
  constexpr float DelaySeconds = 0.02f;
  ProjectContext::Get<SleepController>().AddForceQuitDelayRequest(SleepRequesterId, DelaySeconds);
}

// Live events (EventsLimited) use the same win screen as seasonal events (LiveOps).
GameType WinScreenTypeOf(GameType type) {
  return type == GameType::EventsLimited ? GameType::LiveOps : type;
}
}  // namespace

void GameWindowLevelCompleteComponent::OnInitialize() {
  Listen(Level()->Resolved, [this] { OnResolved(); });
  Listen(Level()->Failed, [this](FailReason reason) { OnFailed(reason); });
  Listen(Level()->WrongSolution, [this](const CellChangedMeta*) { WrongSolution.Invoke(); });
}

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
    _recordAnimation.Dispose();
    CompleteAfterAutocomplete();
  });
}

void GameWindowLevelCompleteComponent::CompleteAfterAutocomplete() {
  constexpr bool IsAnimating = false;
  const auto completeLevel = [this] {
    if (Level()) CompleteLevel();
  };
  Board().AddConditionedBoardStateListener(BoardState::AutocompleteAnimation, IsAnimating,
                                           WhileAlive(completeLevel));
}

void GameWindowLevelCompleteComponent::CompleteLevel() {
  if (NeedsWinSnapshot()) CaptureBoard();
  const auto closeBoard = WhileAlive([this] {
    if (Level()) Win.Invoke();
  });
  const auto hideBanner = WhileAlive([this] { WinHideBanner.Invoke(); });
  Window().Settings.OnWin(WinScreenTypeOf(GameType()), CreateWinScreenSettings(), closeBoard, hideBanner);
}

bool GameWindowLevelCompleteComponent::NeedsWinSnapshot() const {
  return GameType() != GameType::DailyChallenge;
}

void GameWindowLevelCompleteComponent::CaptureBoard() {
  IBoardView& board = Level()->BoardController().View();
  board.Cells().ClearSelection(DeselectCell, CellModifier::None);
  View().CaptureWinSnapshot(board);
  board.Cells().SelectCurrentCell();
}

std::shared_ptr<IWinScreenSettings> GameWindowLevelCompleteComponent::CreateWinScreenSettings() const {
  const auto* dailyChallenge = As<DcLevelInfo>(Window().Settings.LevelMetaInfo.get());
  if (dailyChallenge) return CreateDailyChallengeSettings(*dailyChallenge);
  const LevelStatistics& statistics = Board().Data().Statistics;
  auto settings = std::make_shared<WinScreenSettings>();
  FillCommonSettings(*settings);
  settings->GameType = GameType();
  settings->Score = statistics.Score;
  settings->Time = statistics.TimePlayed;
  settings->WinGameFieldRoot = View().WinGameFieldRoot();
  const bool isEventLevel = WinScreenTypeOf(GameType()) == GameType::LiveOps;
  if (!isEventLevel) settings->Trend = GetTrendAndMarkShown(GameType::Default);
  return settings;
}

std::shared_ptr<IWinScreenSettings> GameWindowLevelCompleteComponent::CreateDailyChallengeSettings(
    const DcLevelInfo& level) const {
  auto settings = std::make_shared<SudokuDailyChallengeWinScreenSettings>();
  FillCommonSettings(*settings);
  settings->Date = *level.Date();
  settings->OnOpenDailyChallengeCalendar = [](const std::array<base::Vec2, 4>& corners) {
    if (auto* dailyController = ProjectContext::GetInstance<ISudokuDcController>())
      dailyController->OpenCalendarFrom(corners, ShowCalendarPlacement::win_screen, "dc_win_screen");
  };
  settings->Trend = GetTrendAndMarkShown(GameType::DailyChallenge);
  settings->NeedParticles = true;
  settings->NeedHideAnimation = true;
  settings->ProgressOnStart = level.ProgressOnStart;
  settings->ProgressOnEnd = 1;
  settings->Time = static_cast<float>(Board().Data().Statistics.Time1S());
  return settings;
}

template <class Settings>
void GameWindowLevelCompleteComponent::FillCommonSettings(Settings& settings) const {
  const LevelConfig& config = Board().Config();
  settings.GameMode = config.Mode;
  settings.Difficulty = config.Difficulty;
  if (const auto* winRoot = View().WinGameFieldRoot())
    settings.WidgetWrappers = winRoot->GetAllWidgetsWrappers();
}

std::optional<CurrentTrend> GameWindowLevelCompleteComponent::GetTrendAndMarkShown(
    base::GameType gameType) const {
  auto* trends = ProjectContext::GetInstance<ITrends>();
  if (!trends) return {};
  const LevelConfig& config = Board().Config();
  std::optional<CurrentTrend> trend;
  engine::RunSafely("ITrends.TryGetCurrentTrend", [&] {
    trend = trends->TryGetCurrentTrend(gameType, config.Mode, config.Difficulty);
    if (trend) trends->SetLastSelectedTrend(gameType, config.Mode, config.Difficulty, *trend);
  });
  return trend;
}

// --- lost

void GameWindowLevelCompleteComponent::OnFailed(FailReason reason) {
  StopInput();
  View().SetZoomEnabled(false);
  View().Tooltips().CloseActiveTooltip();
  if (SmartHintController* hintPanel = View().SmartHintPanel()) hintPanel->HideBubble();
  if (Window().LostGame) return;
  Window().LostGame = true;
  SudokuAnalytics::SendLoseGame(Board(), GameType(), reason);
  DelayReturnToMenuAfterAbsence();
  Window().Settings.OnLose(CreateGameOverSettings(reason));
}

GameOverSettings GameWindowLevelCompleteComponent::CreateGameOverSettings(FailReason reason) {
  const LostLevel lostLevel{.Board = Level()->BoardController().Model(),
                            .LevelMetaInfo = Window().Settings.LevelMetaInfo,
                            .FailReason = reason};
  const auto continueLevel = [this, lostLevel] { OnSecondChance.Invoke(lostLevel); };
  const auto continueAfterLeaving = [lostLevel] { ApplySecondChanceToSaveFile(lostLevel); };
  return {.LevelMetaInfo = lostLevel.LevelMetaInfo,
          .GameMode = Board().Config().Mode,
          .FailReason = reason,
          .OnSecondChance = WhileAlive(continueLevel, continueAfterLeaving),
          .OnRewardedPopupClosed = WhileAlive([this] { RewardedPopupClosed(); })};
}

void GameWindowLevelCompleteComponent::RewardedPopupClosed() {
  ResumeInput();
  if (Level()) Level()->StartTimer();
}

}  // namespace game
