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
  explicit View(Log& heard) : log(heard) {}

  IBoardCells& Cells() override { return *this; }
  IAutocompleteView* Autocomplete() override { return this; }
  void Initialize(BoardModel& board) override { model = &board; }
  void UnInitialize() override { model = nullptr; }
  bool IsInteractive() const override { return interactive; }
  void SetIsInteractive(bool value) override { interactive = value; }
  bool IsPaused() const override { return paused; }
  void SetIsPaused(bool value) override { paused = value; }
  std::optional<int> NumberFirstInputNumber() const override { return number; }
  void SetNumberFirstInputNumber(std::optional<int> value) override { number = value; }
  void ChangeBoardSize() override {}
  void ShowZoom(CellPosition) override { zoomed = true; }
  void HideZoom() override { zoomed = false; }
  void AnimateBoardAlpha(float, float, float) override {}
  void AnimateFullBoard(CellPosition) override { log.push_back("wave"); }
  void MockPauseState(bool value) override { paused = value; }

  bool IsCellSelected() const override { return true; }
  void SelectCurrentCell() override { log.push_back("select"); }
  void ClearSelection(bool, CellModifier) override {}
  bool FindRepeatNumbers(CellPosition, int) override { return false; }

  // Doesn't play an animation. Instead, the test fills the cells with `Place` and then calls `onComplete`.
  void PlayAutocompleteAnimation(const AutocompleteSequence& sequence,
                                 std::function<void()> whenDone) override {
    playing = sequence;
    onComplete = std::move(whenDone);
  }
  void PauseAutocompleteAnimation(bool value) override { log.push_back(value ? "hold" : "go on"); }
  void ImmediatelyStopAutocompleteAnimation(const AutocompleteSequence& sequence) override {
    Place(sequence);
  }
  void Place(const AutocompleteSequence& sequence) {
    for (const auto& item : sequence) {
      const int cell = model->Cells().IndexOf(item.CellPosition);
      model->Cells().SetCell(cell, model->Cells().GetCellAnswer(cell), PlacedBy::Autocomplete);
    }
  }

  Log& log;
  BoardModel* model = nullptr;
  bool interactive = true, paused = false, zoomed = false;
  std::optional<int> number;
  std::optional<AutocompleteSequence> playing;
  std::function<void()> onComplete;
};

struct Input final : IInputController {
  void Initialize(LevelData&) override {}
  void UnInitialize() override {}
  void SetMaxNumber(int) override {}
  game::NumericInputType NumericInputType() const override { return type; }
  void SetNumericInputType(game::NumericInputType value) override { type = value; }
  std::optional<int> NumberFirstInput() const override { return number; }
  bool IsActiveFastMode() const override { return type == game::NumericInputType::FastMode; }
  bool IsAutocompleteButtonActive() const override { return canSkip; }
  void SetSkipAutocompleteButtonActive(bool active) override { canSkip = active; }
  void SetNumberVisible(int digit, bool visible) override { isVisible[digit] = visible; }
  void SetNumberAvailable(int digit, bool available) override { isAvailable[digit] = available; }
  bool NumberIsActive(int digit) const override { return isAvailable.at(digit); }
  bool Paused() const override { return paused; }
  void SetPaused(bool value) override { paused = value; }
  void AddInactivityReason(InactivityReason reason) override { locked.insert(reason); }
  void RemoveInactivityReason(InactivityReason reason) override { locked.erase(reason); }

  std::string Offered() const {
    std::string digits;
    for (const auto& [digit, available] : isAvailable)
      if (available && isVisible.at(digit)) digits += std::to_string(digit);
    return digits;
  }

  game::NumericInputType type = game::NumericInputType::None;
  std::optional<int> number;
  std::map<int, bool> isVisible, isAvailable;
  bool canSkip = false, paused = false;
  std::set<InactivityReason> locked;
};

struct Window final : IGameWindow {
  void ShowInfoMessage(CellPosition, bool isConst, ReasonType reason) override {
    message = {isConst, reason};
  }
  void ShowAutocompleteStreak(int cells, std::function<void()> onComplete) override {
    streak = cells;
    endStreak = std::move(onComplete);
    if (!isStreakSlow) endStreak();
  }
  void UpdateAutocompleteInteractions() override {}

  std::optional<std::pair<bool, ReasonType>> message;
  int streak = 0;
  bool isStreakSlow = false;  // if true, the message stays until the test calls `endStreak`
  std::function<void()> endStreak;
};

struct Buttons final : IBoardButtonsPanel {
  void Initialize(BoardController&, const std::shared_ptr<ILevelMetaInfo>&) override {}
  void UnInitialize() override {}
  void SetSkipAutocompleteButtonCallback(std::function<void()> callback) override {
    onSkip = std::move(callback);
  }
  std::function<void()> onSkip;
};

// Fakes saved levels, statistics and analytics.
struct Dependencies final : IGameTypeController,
                            IStartedLevels,
                            ILastGameResultStore,
                            ITrends,
                            ILevelReports {
  explicit Dependencies(Log& heard) : log(heard) {}

  void SaveLevelProgress(BoardModel&) override {
    log.push_back("save");
    isSaved = true;
  }
  std::optional<LevelProgress> LoadLevelProgress() override { return saved; }
  void ClearLevelProgress() override {
    log.push_back("clear save");
    isSaved = false;
  }
  void OnLevelProgressChanged(float progress) override { lastProgress = progress; }
  void OnLevelFailed(float) override { log.push_back("type failed"); }
  void UpdateTotalFinishedLevels() override { log.push_back("total"); }
  void OnLevelCompleted() override { log.push_back("type completed"); }
  void AddCompletedLevel(BoardModel&) override { log.push_back("add completed"); }
  void AddStartedLevel(const LevelConfig&, base::GameType) override { ++startedLevels; }
  void RemoveLastStartedLevel(int, base::GameType) override { --startedLevels; }
  std::optional<LastGameResult> Load() override { return lastGame; }
  void Store(std::optional<LastGameResult> result) override { lastGame = result; }
  void OnEvent(const TrendRawData& record) override { trends.push_back(record.DataType); }
  std::optional<CurrentTrend> TryGetCurrentTrend(base::GameType, base::GameMode,
                                                 base::LevelDifficulty) override {
    return {};
  }
  void SendFinishAnyGame(BoardModel&, const Finish&) override { log.push_back("finish report"); }
  void SendAutocomplete(const LevelConfig&, AutocompleteType type, int, int) override { autocomplete = type; }
  void SendScreen(std::string_view screen, std::string_view) override {
    log.push_back("screen " + std::string(screen));
  }
  void SendScreenAction(std::string_view, std::string_view action) override {
    log.push_back(std::string(action));
  }

  Log& log;
  bool isSaved = false;
  std::optional<LevelProgress> saved;
  float lastProgress = -1;
  int startedLevels = 0;
  std::optional<LastGameResult> lastGame;
  std::vector<TrendDataType> trends;
  std::optional<AutocompleteType> autocomplete;
};

class Game {
 public:
  explicit Game(std::initializer_list<SettingsItemType> on = {}) : settings(on) {}

  void Start(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo = nullptr) {
    Create();
    level->Initialize(std::move(config), std::move(metaInfo));
    level->StartTimer();
  }
  void Continue(LevelConfig config, std::shared_ptr<LevelData> data) {
    Create();
    level->Initialize(std::move(config), std::move(data), nullptr);
  }
  void Create() {
    board = std::make_unique<BoardController>(
        BoardDependencies{view, input, window, buttons, signals, settings, rules, around,
                          [this](base::SoundType sound) { sounds.push_back(sound); }, isTablet, screenWidth});
    level = std::make_unique<LevelController>(*board, LevelServices{signals, settings, rules, around, around,
                                                                    around, &around, around, events, points});
  }

  BoardModel& Model() { return *board->Model(); }
  void Set(int cell, int digit) { Model().Cells().SetCell(cell, digit); }
  void Tap(int cell) {
    view.CellClick.Invoke({cell % Model().Config().Width, cell / Model().Config().Width});
  }
  void Pass(double seconds) {
    static_cast<base::SimulatedClock&>(*runtime.clock).Advance(seconds);
    level->Update();
    level->EndFrame();
  }

  base::Runtime runtime{std::make_unique<base::SimulatedClock>(base::DateTime(2026, 1, 31))};
  Log log;
  PlayersSettings settings;
  Rules rules;
  base::GlobalSignals signals;
  LevelEventsProvider events;
  ScoreHandlersSettings points = MakePoints();
  View view{log};
  Input input;
  Window window;
  Buttons buttons;
  Dependencies around{log};
  std::vector<base::SoundType> sounds;
  bool isTablet = false;
  int screenWidth = 1170;
  std::unique_ptr<BoardController> board;
  std::unique_ptr<LevelController> level;
};

}  // namespace game::tests
