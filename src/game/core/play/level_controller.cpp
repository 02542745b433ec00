#include "game/core/play/level_controller.h"

#include <string>

namespace game {

using base::GameMode;
using base::SettingsItemType;

LevelController::LevelController(game::BoardController& board, const LevelServices& services)
    : _board(board),
      _services(services),
      _trendRegistrant(services.Trends),
      _autocomplete(services.Settings, services.Rules, services.Reports),
      _levelSaver(services.GameTypeController) {
  ReportPendingLoss();
}

LevelController::~LevelController() {
  Uninitialize();
}

// Reports the previous level if it was lost. We only do this now because the player could still get a second
// chance until the next level was opened.
void LevelController::ReportPendingLoss() {
  const auto lastResult = _services.LastGameResult.Load();
  if (!lastResult) return;
  _services.LastGameResult.Store(std::nullopt);
  if (lastResult->IsWin) return;
  constexpr bool IsWin = false;
  _trendRegistrant.Win(lastResult->GameType, lastResult->GameMode, lastResult->Difficulty, IsWin);
}

void LevelController::Initialize(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo) {
  _board.Initialize(std::move(config), metaInfo);
  InitializeInternal(std::move(metaInfo));
}

void LevelController::Initialize(LevelConfig config, std::shared_ptr<LevelData> data,
                                 std::shared_ptr<ILevelMetaInfo> metaInfo) {
  _board.Initialize(std::move(config), std::move(data), metaInfo);
  InitializeInternal(std::move(metaInfo));
}

void LevelController::InitializeInternal(std::shared_ptr<ILevelMetaInfo> metaInfo) {
  Uninitialize();
  _metaInfo = std::move(metaInfo);
  _model = _board.Model();
  _failReason = FailReason::None;
  _levelSaver.Start(_model);
  SubscribeToChanges();

  const LevelConfig& config = _model->Config();
  const base::GameType gameType = GameTypeOf(_metaInfo.get());
  if (_services.FastMode) _services.FastMode->Subscribe(*this, gameType);
  _trendRegistrant.StartNewGame(gameType, config.Mode, config.Difficulty);

  _scoreHandler = std::make_unique<game::ScoreHandler>(*_model, _services.ScoreSettings, _services.Rules);
  _scoreChanged = _scoreHandler->ScoreChanged.Subscribe(
      [model = _model](int score) { model->Data().Statistics.Score = score; });
  if (config.Mode != GameMode::Classic) return;
  InitializeAutocomplete();
  if (_services.DiffProgress) _services.DiffProgress->Subscribe(*this, gameType);
}

void LevelController::InitializeAutocomplete() {
  const std::optional<LevelProgress> savedLevel = _services.GameTypeController.LoadLevelProgress();
  const std::string_view startVersion = savedLevel ? std::string_view(savedLevel->Version) : "";
  _autocomplete.Initialize(_board, savedLevel.has_value(), startVersion);
}

void LevelController::SubscribeToChanges() {
  using Change = LevelSaver::Change;
  constexpr bool SkipsCurrentValue = true;
  LevelData& data = _model->Data();
  _subscriptions.Listen(_model->AfterCellChanged,
                        [this](const CellChangedMeta& change) { OnAfterCellChanged(change); });
  _subscriptions.Listen(data.Analytics.Changed, [this] { _levelSaver.MarkChanged(Change::Board); });
  _subscriptions.Listen(
      data.HintsCount, [this](int) { _levelSaver.MarkChanged(Change::Board); }, SkipsCurrentValue);
  // The saved game depends on the digit chosen on the number pad, so save the level when it changes.
  _subscriptions.Listen(_board.Input().NumberFirstInputChanged,
                        [this](std::optional<int>) { _levelSaver.MarkChanged(Change::OutsideBoard); });
  _subscriptions.Listen(_model->TimerTick, [this](float time) { OnTimerTick(time); });
}

void LevelController::Uninitialize() {
  _subscriptions.Clear();
  if (_model) _model->PauseTimer();
}

void LevelController::Unsubscribe() {
  if (_services.FastMode) _services.FastMode->Unsubscribe();
  if (_services.DiffProgress) _services.DiffProgress->Unsubscribe();
}

void LevelController::Close() {
  _levelSaver.SaveIfChanged();
  _levelSaver.Stop();
  Uninitialize();
}

void LevelController::StartTimer() {
  _model->StartTimer();
}

void LevelController::Update() {
  if (_model) _model->UpdateTimer();
}

void LevelController::EndFrame() {
  _levelSaver.SaveIfChanged();
}

void LevelController::OnApplicationPause(bool paused) {
  _board.OnApplicationPause(paused);
  if (paused) _levelSaver.SaveIfChanged();
}

void LevelController::OnApplicationFocus(bool hasFocus) {
  _board.OnApplicationFocus(hasFocus);
  if (!hasFocus) _levelSaver.SaveIfChanged();
}

void LevelController::OnAfterCellChanged(const CellChangedMeta& change) {
  const bool isCellItselfUnchanged = Has(change.Type, EventType::Update);
  if (isCellItselfUnchanged || !_levelSaver.IsActive()) return;
  _levelSaver.MarkChanged(LevelSaver::Change::Board);
  const BoardModelCells& cells = _model->Cells();
  const int placedDigit = cells.GetCell(change.CellPosition);
  if (placedDigit == 0) return;
  const bool isCorrect = placedDigit == cells.GetCellAnswer(change.CellPosition);
  if (isCorrect && _model->IsResolved()) {
    base::CatchExceptions([this] { _services.Signals.PreLevelResolved.Invoke(); })();
    OnResolved();
    return;
  }
  if (HasReachedMistakesLimit()) return LevelFailed(FailReason::Mistakes);
  CheckSolutionAfterAutocomplete(change);
}

// Checks the solution now or, while autocomplete is filling cells, as soon as it has finished.
void LevelController::CheckSolutionAfterAutocomplete(const CellChangedMeta& change) {
  constexpr bool IsAutocompleteRunning = false;
  const auto checkSolution = _lifetime.WhileAlive([this, change] { CheckWrongSolution(&change); });
  _model->AddConditionedBoardStateListener(BoardState::AutocompleteAnimation, IsAutocompleteRunning,
                                           checkSolution);
}

bool LevelController::HasReachedMistakesLimit() const {
  return _model->GetSettingsValue(SettingsItemType::MistakesLimit) &&
         _model->Data().Statistics.Mistakes >= _model->Config().MaxMistakesCount;
}

void LevelController::CheckWrongSolution(const CellChangedMeta* lastChange) {
  for (const SettingsItemType settingThatShowsMistakes :
       {SettingsItemType::MistakesLimit, SettingsItemType::HighlightDuplicates,
        SettingsItemType::AutoCheckMistakes})
    if (_model->GetSettingsValue(settingThatShowsMistakes)) return;
  if (_model->Cells().IsAllCellsFull() && !_model->IsResolved()) WrongSolution.Invoke(lastChange);
}

void LevelController::OnTimerTick(float playTime) {
  _levelSaver.MarkChanged(LevelSaver::Change::OutsideBoard);
  // Don't let time run out while autocomplete is filling cells. Otherwise, the player could lose the level
  // and then complete the board.
  const bool isAutocompleteRunning = Has(_model->BoardState(), BoardState::AutocompleteAnimation);
  if (isAutocompleteRunning) return;
  const int timeLimit = _model->Config().TimeLimit;
  const bool isTimeUp = timeLimit > 0 && playTime >= static_cast<float>(timeLimit);
  const bool isLevelOver = !_levelSaver.IsActive();
  if (isTimeUp && !isLevelOver) LevelFailed(FailReason::Time);
}

base::LevelSignalData LevelController::CreateSignalData(float playTime) const {
  const LevelConfig& config = _model->Config();
  return {std::to_string(config.LevelId), _model->Data().Statistics.Score, playTime, config.Difficulty,
          GameTypeOf(_metaInfo.get())};
}

void LevelController::LevelFailed(FailReason reason) {
  _levelSaver.Stop();
  _board.SetIsInteractive(false);
  _model->PauseTimer();
  // Levels are only added to the started levels when the player loses them or gives them up.
  _services.StartedLevels.AddStartedLevel(_model->Config(), GameTypeOf(_metaInfo.get()));
  _failReason = reason;
  Failed.Invoke(reason);
  StoreAndReportLoss();
}

void LevelController::StoreAndReportLoss() {
  const LevelConfig& config = _model->Config();
  const base::GameType gameType = GameTypeOf(_metaInfo.get());
  constexpr bool IsWin = false;
  _services.Events.LevelFinished.Invoke(IsWin, _metaInfo.get(), config, _model->Data().Statistics);
  _services.GameTypeController.OnLevelFailed(CalculateLevelProgress(*_model));
  _services.LastGameResult.Store(LastGameResult{gameType, config.Mode, config.Difficulty, IsWin});
  constexpr float NoPlayTimeForLosses = 0;
  _services.Signals.LevelFailed.Invoke(CreateSignalData(NoPlayTimeForLosses));
  constexpr float NoProgress = 0;
  _services.GameTypeController.OnLevelProgressChanged(NoProgress);
  _services.GameTypeController.ClearLevelProgress();
}

void LevelController::SecondChance() {
  LevelData& data = _model->Data();
  LevelConfig& config = _model->Config();
  _services.StartedLevels.RemoveLastStartedLevel(config.LevelId, GameTypeOf(_metaInfo.get()));
  _services.Events.SecondChance.Invoke(_metaInfo.get());
  if (_failReason == FailReason::Time) {
    config.AddTimeLimit(SecondChanceAdditionalTimeInSeconds);
    data.Analytics.Add(&LevelAnalyticsData::SecondChanceTimeUsed);
  } else if (_failReason == FailReason::Mistakes) {
    data.Statistics.RemoveMistake();
    data.Analytics.Add(&LevelAnalyticsData::SecondChanceMistakesUsed);
  }
  _board.SetIsInteractive(true);
  _levelSaver.Start(_model);
  _levelSaver.MarkChanged(LevelSaver::Change::Board);
  _levelSaver.SaveIfChanged();
}

namespace {

// Runs one of the steps that follow a win. Exceptions are only logged, so that the player still gets to the
// win screen.
template <class Action>
void RunAndLogExceptions(Action action, base::Caller caller = base::Caller::current()) {
  base::CatchExceptions(std::move(action), caller)();
}

}  // namespace

void LevelController::OnResolved() {
  _levelSaver.Stop();
  _board.DisableWonBoard();
  StoreWin();

  ILevelReports::Finish report = CreateFinishReport();
  const auto updateTrends = [&] {
    ReportWinToTrends();
    report.Trend = FindTrendToShow();
  };
  const auto notifyFeatures = [&] {
    RunAndLogExceptions(updateTrends);
    NotifyFeatures();
  };
  RunAndLogExceptions([&] { _services.GameTypeController.BatchWrites(notifyFeatures); });
  RunAndLogExceptions([&] { _services.GameTypeController.Flush(); });
  Resolved.Invoke();
  _services.Reports.SendFinishAnyGame(*_model, report);
  Uninitialize();
}

// The report doesn't contain a trend yet.
ILevelReports::Finish LevelController::CreateFinishReport() const {
  return {.GameType = GameTypeOf(_metaInfo.get()),
          .Trend = {},
          .IsStartMessageShown = IsStartMessageShown,
          .MistakesLimit = _model->GetSettingsValue(SettingsItemType::MistakesLimit),
          .AutoCheckMistakes = _model->GetSettingsValue(SettingsItemType::AutoCheckMistakes)};
}

// Saves the number of wins and the features' progress first. Then saves the completed level and deletes its
// saved game, both in one database transaction.
void LevelController::StoreWin() {
  IGameTypeController& gameType = _services.GameTypeController;
  const auto storeProgress = [&] {
    RunAndLogExceptions([&] { gameType.UpdateTotalFinishedLevels(); });
    RunAndLogExceptions([&] { gameType.OnLevelCompleted(); });
  };
  const auto replaceSavedGameByWin = [&] {
    gameType.ClearLevelProgress();
    gameType.AddCompletedLevel(*_model);
  };
  RunAndLogExceptions([&] { gameType.BatchWrites(storeProgress); });
  RunAndLogExceptions([&] { gameType.InOneTransaction(replaceSavedGameByWin); });
}

void LevelController::NotifyFeatures() {
  constexpr bool IsWin = true;
  const LevelStatistics& statistics = _model->Data().Statistics;
  RunAndLogExceptions(
      [&] { _services.Events.LevelFinished.Invoke(IsWin, _metaInfo.get(), _model->Config(), statistics); });
  RunAndLogExceptions(
      [&] { _services.Signals.LevelResolved.Invoke(CreateSignalData(statistics.TimePlayed)); });
}

void LevelController::ReportWinToTrends() {
  const LevelConfig& config = _model->Config();
  const LevelStatistics& statistics = _model->Data().Statistics;
  const base::GameType gameType = GameTypeOf(_metaInfo.get());
  const std::optional<base::DateTime> challengeDate = _metaInfo ? _metaInfo->Date() : std::nullopt;
  if (challengeDate) _trendRegistrant.DcWin(gameType, config.Mode, config.Difficulty, *challengeDate);
  constexpr bool IsWin = true;
  _trendRegistrant.Win(gameType, config.Mode, config.Difficulty, IsWin);
  _trendRegistrant.Score(gameType, config.Mode, config.Difficulty, statistics.Score);
  _trendRegistrant.MistakesCount(gameType, config.Mode, config.Difficulty, statistics.Mistakes);
  _trendRegistrant.Time(gameType, config.Mode, config.Difficulty, statistics.TimePlayed);
}

// Returns a message for the win screen, such as "new best time".
CurrentTrend LevelController::FindTrendToShow() const {
  if (!_services.Trends) return {};
  const LevelConfig& config = _model->Config();
  return _services.Trends->TryGetCurrentTrend(GameTypeOf(_metaInfo.get()), config.Mode, config.Difficulty)
      .value_or(CurrentTrend{});
}

}  // namespace game
