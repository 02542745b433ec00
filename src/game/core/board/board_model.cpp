#include "game/core/board/board_model.h"

#include <algorithm>
#include <array>
#include <ranges>
#include <stdexcept>

namespace game {

using base::GameMode;

namespace {

std::shared_ptr<LevelData> RequireValidData(std::shared_ptr<LevelData> data, const LevelConfig& config) {
  if (!data) throw std::invalid_argument("data");
  auto error = FindError(config);
  if (!error) error = FindError(*data, config);
  if (error) throw std::invalid_argument(*error);
  return data;
}

}  // namespace

BoardModel::BoardModel(LevelConfig config, std::shared_ptr<LevelData> data, const IGameplayRules& rules)
    : _config(std::move(config)),
      _data(RequireValidData(std::move(data), _config)),
      _zones(_config),
      _cells(*this, _config, *_data, rules),
      _edits(*this, _config, *_data),
      _timer(1) {
  _timer.Time = _data->Statistics.TimePlayed;
  _timerTick = _timer.Tick.Subscribe([this](float time) {
    _data->Statistics.TimePlayed = time;
    TimerTick.Invoke(time);
  });
}

namespace {
int FindFirstCellToSelect(const LevelConfig& config) {
  int anySelectableCell = 0;
  for (int cell = 0; cell < config.CellCount(); ++cell) {
    if (config.IsClueCell(cell)) continue;
    const bool mustBeFilled = !config.IsGiven(cell);
    if (mustBeFilled) return cell;
    anySelectableCell = cell;
  }
  // All digits are given, so it doesn't matter which cell is selected.
  constexpr int TopLeftCell = 0;
  return config.IsClueCell(TopLeftCell) ? anySelectableCell : TopLeftCell;
}
}  // namespace

void BoardModel::InitializeDataSelectedCell() {
  _data->SelectedCellPosition = _config.PositionOf(FindFirstCellToSelect(_config));
}

bool BoardModel::GetSettingsValue(base::SettingsItemType item) const {
  return _data->LocalSettings.GetValue(item);
}

CellPosition BoardModel::GetInverseFlattenIndex(int index) const {
  return _config.PositionOf(index);
}

EventType BoardModel::CheckFullElement(CellPosition position, Nonet& boxOfCell) const {
  if (HasBoxes(_config.Mode)) boxOfCell = NonetOf(position, _config.NonetWidth, _config.NonetHeight);
  const bool mistakesChecked = _cells.AreMistakesChecked();
  const auto isCorrect = [&](int cell) { return _cells.IsCellFilledAndOk(cell, mistakesChecked); };
  EventType completedZones = EventType::None;
  _zones.ForEachZone(_config.IndexOf(position), [&](const BoardZones::Zone& zone) {
    if (std::ranges::all_of(zone.Cells, isCorrect)) completedZones |= zone.CompletionEvent;
  });
  if (completedZones == EventType::None) return completedZones;
  const bool isBoardComplete = std::ranges::all_of(std::views::iota(0, _config.CellCount()), isCorrect);
  return isBoardComplete ? completedZones | EventType::AllComplete : completedZones;
}

bool BoardModel::IsResolved() const {
  for (int i = 0; i < _config.CellCount(); ++i)
    if (_cells.GetCell(i) != _config.CellsData[i]) return false;
  return true;
}

int BoardModel::GetCountUsedNumber(int number) const {
  int placedCount = 0;
  for (int i = 0; i < _config.CellCount(); ++i) placedCount += _cells.GetCell(i) == number;
  return std::max(0, _config.MaxNumber - placedCount);
}

void BoardModel::GetUsedNumbers(std::vector<int>& numbers) const {
  std::array<int, LevelConfig::LargestNumber + 1> countOfDigit{};
  for (int i = 0; i < _config.CellCount(); ++i) ++countOfDigit[_cells.GetCell(i)];
  for (int number = 1; number <= _config.MaxNumber; ++number)
    if (countOfDigit[number] >= _config.MaxNumber) numbers.push_back(number);
}

bool BoardModel::Undo() {
  const BoardSnapshot* snapshot = _data->History.Pop();
  if (!snapshot) return false;
  for (int cell = 0; cell < _config.CellCount(); ++cell) RestoreCell(cell, *snapshot);
  const std::optional<CellPosition> selectedCell = SelectedCellOf(*snapshot);
  const bool canBeSelected = selectedCell && !_config.IsLocked(_data->Cells[_config.IndexOf(*selectedCell)]);
  if (canBeSelected) _data->SelectedCellPosition = *selectedCell;
  return true;
}

// Restores one cell from the snapshot, unless a hint or autocomplete has filled it.
void BoardModel::RestoreCell(int index, const BoardSnapshot& snapshot) {
  int& digit = _data->Cells[index];
  int& notes = _data->Edits[index];
  const bool hasLockedDigit = _config.IsLocked(digit);
  const bool hasNotesFromHint = digit == 0 && _edits.IsPlacedByHint(index);
  if (hasLockedDigit || hasNotesFromHint) return;
  const int oldDigit = snapshot.Cells[index];
  const bool hadNotes = snapshot.Edits[index] != 0;
  const int oldNotes = hadNotes ? FindNotesToRestore(index, snapshot) : 0;
  const bool isDigitChanged = digit != oldDigit;
  if (!isDigitChanged && notes == oldNotes) return;

  digit = oldDigit;
  notes = oldNotes;
  CellChangedMeta change{EventType::Undone, _config.PositionOf(index)};
  const bool mayCompleteZones = isDigitChanged && _cells.GetCellState(index) == CellState::Ok;
  if (mayCompleteZones) change.Type |= CheckFullElement(change.CellPosition, change.Nonet);
  RaiseCellEvents(change);
  if (isDigitChanged) AfterCellStateChanged.Invoke(change, _cells.GetCellStateForTrigger(index));
}

// Returns the cell's notes from the snapshot. If notes are removed automatically, leaves out digits that a
// hint or autocomplete has since placed in the same row, column or box.
int BoardModel::FindNotesToRestore(int index, const BoardSnapshot& snapshot) const {
  int notes = snapshot.Edits[index];
  if (!GetSettingsValue(base::SettingsItemType::AutoRemoveNotes)) return notes;
  for (const int peerIndex : _zones.Peers(index)) {
    const int peerValue = _data->Cells[peerIndex];
    const bool isNewLockedDigit = _config.IsLocked(peerValue) && peerValue != snapshot.Cells[peerIndex];
    if (isNewLockedDigit) notes &= ~(1 << _config.DigitOf(peerValue));
  }
  return notes;
}

void BoardModel::SaveState() {
  _data->History.Push(_data->Cells, _data->Edits, _data->SelectedCellPosition);
}

void BoardModel::RaiseCellEvents(const CellChangedMeta& meta) {
  CellChanged.Invoke(meta);
  CountMistake(meta);
  if (_config.Mode == GameMode::Killer) RaiseUpdatesOfOtherCageCells(meta);
  AfterCellChanged.Invoke(meta);
}

void BoardModel::CountMistake(const CellChangedMeta& meta) {
  const int index = _config.IndexOf(meta.CellPosition);
  if (Has(meta.Type, EventType::Undone)) {
    _data->Analytics.UndoneFastModeFillCell(index);
  } else if (!Has(meta.Type, EventType::Update) && _cells.GetCellState(index) == CellState::Error) {
    _data->Statistics.AddMistakes();
  }
}

// Notifies subscribers about the other cells in the same killer cage. Whether they are marked as wrong can
// depend on the cage's sum, which may have changed.
void BoardModel::RaiseUpdatesOfOtherCageCells(const CellChangedMeta& change) {
  const bool isItselfAnUpdate = Has(change.Type, EventType::Update);
  if (isItselfAnUpdate) return;
  const int changedCell = _config.IndexOf(change.CellPosition);
  _zones.ForEachZone(changedCell, [&](const BoardZones::Zone& zone) {
    const bool isCage = zone.CompletionEvent == EventType::CageComplete;
    if (!isCage) return;
    for (const int cell : zone.Cells)
      if (cell != changedCell) RaiseCellEvents({EventType::Update, _config.PositionOf(cell)});
  });
}

void BoardModel::StartTimer() {
  _timer.Start();
  _isPaused = false;
}

void BoardModel::PauseTimer() {
  _timer.Pause();
  _isPaused = true;
}

void BoardModel::SetBoardState(game::BoardState state) {
  _boardState = state;
  BoardStateChanged.Invoke();
  // Remove the listeners first, because a callback may add new ones.
  const std::vector<BoardStateListener> dueListeners = RemoveDueListeners();
  for (const BoardStateListener& listener : dueListeners) listener.Callback();
}

// Returns the listeners that were waiting for the current state.
std::vector<BoardModel::BoardStateListener> BoardModel::RemoveDueListeners() {
  const auto isDue = [&](const BoardStateListener& listener) {
    return Has(_boardState, listener.Flag) == listener.AwaitedValue;
  };
  std::vector<BoardStateListener> dueListeners;
  std::ranges::copy_if(_boardStateListeners, std::back_inserter(dueListeners), isDue);
  std::erase_if(_boardStateListeners, isDue);
  return dueListeners;
}

void BoardModel::AddConditionedBoardStateListener(game::BoardState awaitedState, bool value,
                                                  std::function<void()> callback) {
  if (Has(_boardState, awaitedState) == value) {
    callback();
  } else {
    _boardStateListeners.push_back({awaitedState, value, std::move(callback)});
  }
}

}  // namespace game
