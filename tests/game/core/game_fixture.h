// Plays a level without a screen. The board and level controllers are real. Everything around them is
// replaced with fakes that record their calls.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "base/runtime.h"
#include "game/core/board/board_controller.h"
#include "game/core/play/level_controller.h"
#include "tests/game/core/boards.h"

namespace game::tests {

using Log = std::vector<std::string>;

struct View final : IBoardView, IBoardCells, IAutocompleteView {
  explicit View(Log& sharedCalls) : calls(sharedCalls) {}

  IBoardCells& Cells() override { return *this; }
  IAutocompleteView* Autocomplete() override { return this; }
  void Initialize(BoardModel& board) override { model = &board; }
  void UnInitialize() override { model = nullptr; }
  bool IsInteractive() const override { return interactive; }
  void SetIsInteractive(bool value) override { interactive = value; }
  bool IsPaused() const override { return paused; }
  void SetIsPaused(bool value) override { paused = value; }
  std::optional<int> NumberFirstInputNumber() const override { return chosenDigit; }
  void SetNumberFirstInputNumber(std::optional<int> value) override { chosenDigit = value; }
  void ChangeBoardSize() override {}
  void ShowZoom(CellPosition) override { zoomed = true; }
  void HideZoom() override { zoomed = false; }
  void AnimateBoardAlpha(float, float, float) override {}
  void AnimateFullBoard(CellPosition) override { calls.push_back("wave"); }
  void MockPauseState(bool value) override { paused = value; }

  bool IsCellSelected() const override { return true; }
  void SelectCurrentCell() override { calls.push_back("select"); }
  void ClearSelection(SelectionChange, CellModifier) override {}
  bool FindRepeatNumbers(CellPosition, int) override { return false; }

  // Doesn't play an animation. Instead, the test calls `FinishAutocompleteAnimation`.
  void PlayAutocompleteAnimation(const AutocompleteSequence& sequence,
                                 std::function<void()> onComplete) override {
    cellsToFill = sequence;
    onAnimationEnd = std::move(onComplete);
  }
  void PauseAutocompleteAnimation(bool value) override { calls.push_back(value ? "hold" : "go on"); }
  void ImmediatelyStopAutocompleteAnimation(const AutocompleteSequence& sequence) override {
    FillCells(sequence);
  }
  void FillCells(const AutocompleteSequence& sequence) {
    for (const auto& item : sequence) {
      const int cell = model->Cells().IndexOf(item.CellPosition);
      model->Cells().SetCell(cell, model->Cells().GetCellAnswer(cell), PlacedBy::Autocomplete);
    }
  }
  void FinishAutocompleteAnimation() {
    FillCells(cellsToFill.value());
    onAnimationEnd();
  }

  Log& calls;
  BoardModel* model = nullptr;
  bool interactive = true, paused = false, zoomed = false;
  std::optional<int> chosenDigit;
  std::optional<AutocompleteSequence> cellsToFill;
  std::function<void()> onAnimationEnd;
};

struct Input final : IInputController {
  void Initialize(LevelData&) override {}
  void UnInitialize() override {}
  void SetMaxNumber(int) override {}
  game::NumericInputType NumericInputType() const override { return type; }
  void SetNumericInputType(game::NumericInputType value) override { type = value; }
  std::optional<int> NumberFirstInput() const override { return chosenDigit; }
  bool IsActiveFastMode() const override { return type == game::NumericInputType::FastMode; }
  bool IsAutocompleteButtonActive() const override { return hasSkipButton; }
  void SetSkipAutocompleteButtonActive(bool active) override { hasSkipButton = active; }
  void SetNumberVisible(int digit, bool visible) override { isVisible[digit] = visible; }
  void SetNumberAvailable(int digit, bool available) override { isAvailable[digit] = available; }
  bool NumberIsActive(int digit) const override { return isAvailable.at(digit); }
  bool Paused() const override { return paused; }
  void SetPaused(bool value) override { paused = value; }
  void AddInactivityReason(InactivityReason reason) override { inactivityReasons.insert(reason); }
  void RemoveInactivityReason(InactivityReason reason) override { inactivityReasons.erase(reason); }

  std::string OfferedDigits() const {
    std::string digits;
    for (const auto& [digit, available] : isAvailable)
      if (available && isVisible.at(digit)) digits += std::to_string(digit);
    return digits;
  }

  game::NumericInputType type = game::NumericInputType::None;
  std::optional<int> chosenDigit;
  std::map<int, bool> isVisible, isAvailable;
  bool hasSkipButton = false, paused = false;
  std::set<InactivityReason> inactivityReasons;
};

// The arguments of IGameWindow::ShowInfoMessage, except the cell.
struct InfoMessage {
  bool isGivenDigit;
  ReasonType reason;
  friend bool operator==(const InfoMessage&, const InfoMessage&) = default;
};

struct Window final : IGameWindow {
  void ShowInfoMessage(CellPosition, bool isGivenDigit, ReasonType reason) override {
    message = {isGivenDigit, reason};
  }
  void ShowAutocompleteStreak(int cells, std::function<void()> onComplete) override {
    streakLength = cells;
    closeStreakMessage = std::move(onComplete);
    if (!keepsStreakMessage) closeStreakMessage();
  }
  void UpdateAutocompleteInteractions() override {}

  std::optional<InfoMessage> message;
  int streakLength = 0;
  bool keepsStreakMessage = false;  // if true, the message stays until the test calls `closeStreakMessage`
  std::function<void()> closeStreakMessage;
};

struct Buttons final : IBoardButtonsPanel {
  void Initialize(BoardController&, const std::shared_ptr<ILevelMetaInfo>&) override {}
  void UnInitialize() override {}
  void SetSkipAutocompleteButtonCallback(std::function<void()> callback) override {
    skipAutocomplete = std::move(callback);
  }
  std::function<void()> skipAutocomplete;
};

// Fakes saved levels, statistics and analytics.
struct FakeServices final : IGameTypeController,
                            IStartedLevels,
                            ILastGameResultStore,
                            ITrends,
                            ILevelReports {
  explicit FakeServices(Log& sharedCalls) : calls(sharedCalls) {}

  void SaveLevelProgress(BoardModel&) override {
    calls.push_back("save");
    hasSavedLevel = true;
  }
  std::optional<LevelProgress> LoadLevelProgress() override { return saved; }
  void ClearLevelProgress() override {
    calls.push_back("clear save");
    hasSavedLevel = false;
  }
  void OnLevelProgressChanged(float progress) override { lastProgress = progress; }
  void OnLevelFailed(float) override { calls.push_back("type failed"); }
  void UpdateTotalFinishedLevels() override { calls.push_back("total"); }
  void OnLevelCompleted() override { calls.push_back("type completed"); }
  void AddCompletedLevel(BoardModel&) override { calls.push_back("add completed"); }
  void AddStartedLevel(const LevelConfig&, base::GameType) override { ++startedLevels; }
  void RemoveLastStartedLevel(int, base::GameType) override { --startedLevels; }
  std::optional<LastGameResult> Load() override { return lastGame; }
  void Store(std::optional<LastGameResult> result) override { lastGame = result; }
  void OnEvent(const TrendRawData& record) override { trends.push_back(record.DataType); }
  std::optional<CurrentTrend> TryGetCurrentTrend(base::GameType, base::GameMode,
                                                 base::LevelDifficulty) override {
    return {};
  }
  void SendFinishAnyGame(BoardModel&, const Finish&) override { calls.push_back("finish report"); }
  void SendAutocomplete(const LevelConfig&, AutocompleteType type, int, int) override { autocomplete = type; }
  void SendScreen(std::string_view screen, std::string_view) override {
    calls.push_back("screen " + std::string(screen));
  }
  void SendScreenAction(std::string_view, std::string_view action) override {
    calls.push_back(std::string(action));
  }

  Log& calls;
  bool hasSavedLevel = false;
  std::optional<LevelProgress> saved;
  float lastProgress = -1;
  int startedLevels = 0;
  std::optional<LastGameResult> lastGame;
  std::vector<TrendDataType> trends;
  std::optional<AutocompleteType> autocomplete;
};

class Game {
 public:
  explicit Game(std::initializer_list<SettingsItemType> enabledSettings = {}) : settings(enabledSettings) {}

  void Start(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo = nullptr) {
    CreateControllers();
    level->Initialize(std::move(config), std::move(metaInfo));
    level->StartTimer();
  }
  void Continue(LevelConfig config, std::shared_ptr<LevelData> data) {
    CreateControllers();
    level->Initialize(std::move(config), std::move(data), nullptr);
  }
  void CreateControllers() {
    board = std::make_unique<BoardController>(
        BoardDependencies{view, input, window, buttons, signals, settings, rules, fakeServices,
                          [this](base::SoundType sound) { sounds.push_back(sound); }, isTablet, screenWidth});
    level = std::make_unique<LevelController>(
        *board, LevelServices{signals, settings, rules, fakeServices, fakeServices, fakeServices,
                              &fakeServices, fakeServices, events, points});
  }

  BoardModel& Model() { return *board->Model(); }
  int DigitAt(int cell) { return Model().Cells().GetCell(cell); }
  void EnterDigit(int cell, int digit) { Model().Cells().SetCell(cell, digit); }
  void SwitchToNotes() { Model().Data().EditEnabled = true; }
  void TapCell(int cell) {
    view.CellClick.Invoke({cell % Model().Config().Width, cell / Model().Config().Width});
  }
  void PassTime(double seconds) {
    static_cast<base::SimulatedClock&>(*runtime.clock).Advance(seconds);
    level->Update();
    level->EndFrame();
  }

  base::Runtime runtime{std::make_unique<base::SimulatedClock>(base::DateTime(2026, 1, 31))};
  Log calls;
  PlayersSettings settings;
  Rules rules;
  base::GlobalSignals signals;
  LevelEventsProvider events;
  ScoreHandlersSettings points = CreateSamplePoints();
  View view{calls};
  Input input;
  Window window;
  Buttons buttons;
  FakeServices fakeServices{calls};
  std::vector<base::SoundType> sounds;
  bool isTablet = false;
  int screenWidth = 1170;
  std::unique_ptr<BoardController> board;
  std::unique_ptr<LevelController> level;
};

}  // namespace game::tests
