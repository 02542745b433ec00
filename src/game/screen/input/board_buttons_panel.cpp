#include "game/screen/input/board_buttons_panel.h"

#include "base/runtime.h"
#include "game/analytics/tools_analytics.h"

namespace game {

using base::SoundType;

namespace {
constexpr double MinHintInterval = 0.7;  // seconds during which a second tap is ignored

// Returns the selected cell or, if that is already correct, the next empty one. On a full board, returns a
// cell with a wrong digit.
CellPosition FindCellForHint(const BoardModel& board) {
  const LevelConfig& config = board.Config();
  const int selectedCell = config.IndexOf(board.Data().SelectedCellPosition);
  int anyWrongCell = selectedCell;
  for (int i = 0; i < config.CellCount(); ++i) {
    const int cell = (selectedCell + i) % config.CellCount();
    const int digit = board.Cells().GetCell(cell);
    const bool isCorrect = digit == config.CellsData[cell];
    const bool isEmpty = digit == 0;
    if (isCorrect) continue;
    if (isEmpty || cell == selectedCell) return config.PositionOf(cell);
    anyWrongCell = cell;
  }
  return config.PositionOf(anyWrongCell);
}
}  // namespace

void BoardButtonsPanel::Initialize(BoardController& controller,
                                   const std::shared_ptr<ILevelMetaInfo>& metaInfo) {
  UnInitialize();
  _controller = &controller;
  _gameType = GameTypeOf(metaInfo.get());
  const auto listen = [this](auto& signal, auto handler) {
    _subscriptions.Listen(signal, std::move(handler));
  };
  InputController& input = _dependencies.Input;
  listen(input.UndoPressed, [this] { OnUndoPressed(); });
  listen(input.ClearPressed, [this] { OnClearPressed(); });
  listen(input.EditsPressed, [this](bool isOn) { OnEditsPressed(isOn); });
  listen(input.FastModePressed, [this](std::optional<bool> isOn) { OnFastModePressed(isOn); });
  listen(input.HintPressed, [this](bool hasHints) { OnHintPressed(hasHints); });
  listen(input.NumberClick, [this](int number) { OnNumberPressed(number); });
  listen(input.AutocompletePressed, [this] { SkipAutocomplete(); });
}

// This must work during autocomplete, when the board doesn't accept any other input.
void BoardButtonsPanel::SkipAutocomplete() const {
  const std::function<void()> skip = _skipAutocomplete;  // copied because skipping may replace the callback
  if (skip) skip();
}

void BoardButtonsPanel::OnUndoPressed() {
  if (IsPaused()) return;
  if (!Model().Undo()) return _dependencies.PlaySound(SoundType::Error);
  const bool isDigitChosen = _dependencies.Input.NumberFirstInput().has_value();
  // If undo restores a digit, an advertisement or the popup about a wrong solution may pause the board.
  const bool isInterruptedByAdOrPopup = IsPaused();
  if (!isDigitChosen && !isInterruptedByAdOrPopup) _controller->View().Cells().SelectCurrentCell();
  // Undo may have selected another cell.
  _controller->UpdateNumberInput();
  _controller->UpdateSquareZoomState(SelectedCell());
  CountAction(&LevelAnalyticsData::Undos);
  _dependencies.PlaySound(SoundType::Undo);
  ToolbarAnalytics::SendToolbarUndo(Model(), _gameType);
}

void BoardButtonsPanel::OnClearPressed() {
  if (IsPaused()) return;
  const CellPosition cell = SelectedCell();
  const bool isErased = !ExplainIfSolved(cell) && Model().Cells().ClearCell(cell);
  if (!isErased) return _dependencies.PlaySound(SoundType::Error);
  CountAction(&LevelAnalyticsData::Erases);
  _dependencies.PlaySound(SoundType::Erase);
  ToolbarAnalytics::SendToolbarErase(Model(), _gameType);
}

void BoardButtonsPanel::OnEditsPressed(bool isOn) {
  if (IsPaused()) return;
  CountAction(isOn ? &LevelAnalyticsData::PencilOnCount : &LevelAnalyticsData::PencilOffCount);
  ToolbarAnalytics::SendToolbarPencil(Model(), _gameType, isOn);
  PlaySwitchSound(isOn);
  LevelData& data = Model().Data();
  // In fast mode, turning on notes can also choose another digit, which has its own sound.
  const bool isFastModeOn = data.FastMode == true;
  const bool mayPlaySecondSound = isOn && isFastModeOn;
  if (mayPlaySecondSound) _controller->SetSoundsCooldown();
  data.EditEnabled = isOn;
  _controller->UpdateNumberInput();
  _controller->UpdateSquareZoomState(SelectedCell());
}

void BoardButtonsPanel::OnFastModePressed(std::optional<bool> fastMode) {
  if (IsPaused()) return;
  CountAction(&LevelAnalyticsData::FastModeStateChangesCount);
  ToolbarAnalytics::SendToolbarFastModeEvent(Model(), _gameType,
                                             Model().Data().Analytics->FastModeStateChangesCount);
  PlaySwitchSound(fastMode == true);
  LevelData& data = Model().Data();
  data.FastMode = fastMode;
  // If no digit is chosen, this stores std::nullopt. Don't store 0 instead. It would have another effect when
  // the level is saved: an empty cell could then be saved as the selected one, although the player has
  // selected another cell.
  data.ChosenDigit = _dependencies.Input.NumberFirstInput();
  _controller->UpdateNumberInput();
}

// Notes and fast mode share these sounds.
void BoardButtonsPanel::PlaySwitchSound(bool isOn) const {
  _dependencies.PlaySound(isOn ? SoundType::PencilOn : SoundType::PencilOff);
}

void BoardButtonsPanel::OnNumberPressed(int number) {
  if (IsPaused() || !_controller->IsInteractive()) return;
  _controller->TrySetValue(SelectedCell(), number, Model().Data().EditEnabled);
}

bool BoardButtonsPanel::ExplainIfSolved(CellPosition cell) {
  const BoardModelCells& cells = Model().Cells();
  const bool isSolved = cells.GetCell(cell) == cells.GetCellAnswer(cell);
  if (!isSolved || !_controller->NeedShowPopup()) return false;
  const bool isUnchangeable = !cells.IsCellMutable(cell);
  _controller->ShowInfoPopup(cell, isUnchangeable, ReasonType::Erase);
  return true;
}

// --- hints

void BoardButtonsPanel::OnHintPressed(bool hasHints) {
  if (IsPaused()) return;
  HintsAnalytics::SendHintRequest(Model(), _gameType);
  if (!hasHints) return;  // GameWindowController then offers more hints
  const bool canExplainStep = _dependencies.SmartHint && _dependencies.SmartHint->SmartHintAvailable();
  if (canExplainStep)
    ExplainNextStep();
  else
    EnterHintedDigit();
}

// Opens the explanation of a hint. The board changes only when the player has reached the last page and
// applies the hint.
void BoardButtonsPanel::ExplainNextStep() {
  if (!_dependencies.SmartHint->ActivateSmartHint()) return _dependencies.PlaySound(SoundType::Error);
  UseHint(_dependencies.SmartHint->SmartHintActive(), &LevelAnalyticsData::HintsSmartUsed);
}

void BoardButtonsPanel::EnterHintedDigit() {
  const double now = base::Runtime::Current().clock->Monotonic();
  if (now < _nextHintTime) return;
  _nextHintTime = now + MinHintInterval;
  UseHint("default", &LevelAnalyticsData::HintsUsed);
  BoardModelCells& cells = Model().Cells();
  const CellPosition cell = FindCellForHint(Model());
  Model().Data().SelectedCellPosition = cell;
  cells.SetCell(cell, cells.GetCellAnswer(cell), PlacedBy::Hint);
  _dependencies.PlaySound(SoundType::Hint);
}

void BoardButtonsPanel::UseHint(std::string_view hintType, LevelAnalytics::Counter counter) {
  base::RxProperty<int>& levelHints = Model().Data().HintsCount;
  if (_dependencies.Hints.HasExtraHints())
    _dependencies.Hints.UseHint();
  else
    levelHints.Set(levelHints.Value() - 1);
  HintsAnalytics::SendHintUse(Model(), _gameType, hintType);
  CountAction(counter);
}

}  // namespace game
