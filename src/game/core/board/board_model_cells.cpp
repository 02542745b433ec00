#include "game/core/board/board_model_cells.h"

#include <algorithm>

#include "game/core/board/board_model.h"
#include "game/core/variants/killer_cages.h"

namespace game {

using base::GameMode;
using base::SettingsItemType;

BoardModelCells::BoardModelCells(BoardModel& model, const LevelConfig& config, LevelData& data,
                                 const IGameplayRules& rules)
    : _model(model),
      _config(config),
      _data(data),
      _rules(rules),
      // Check this only once, because the state of a cell is calculated very often.
      _marksWrongCageSums(config.Mode == GameMode::Killer && rules.ApplicationMode() == GameMode::Killer) {}

bool BoardModelCells::IsCellMutable(int index) const {
  return !_config.IsGiven(index) && !_config.IsClueCell(index) && !_config.IsLocked(_data.Cells[index]);
}

int BoardModelCells::GetCell(int index, bool raw) const {
  const int value = _data.Cells[index];
  return raw ? value : _config.DigitOf(value);
}

bool BoardModelCells::AreMistakesChecked() const {
  return _data.LocalSettings.GetValue(SettingsItemType::AutoCheckMistakes);
}

CellState BoardModelCells::CalculateState(int index, bool mistakesChecked) const {
  if (_marksWrongCageSums && IsCageSumWrong(_model, _rules, index)) return CellState::Error;
  return CalculateStateIgnoringCageSum(index, mistakesChecked);
}

CellState BoardModelCells::CalculateStateIgnoringCageSum(int index, bool mistakesChecked) const {
  if (!IsCellMutable(index)) return CellState::Constant;
  const int digit = _data.Cells[index];
  if (digit == 0) return CellState::Empty;
  return mistakesChecked && digit != _config.CellsData[index] ? CellState::Error : CellState::Ok;
}

void BoardModelCells::SetCell(int index, int digit, PlacedBy placedBy) {
  const int answer = _config.CellsData[index];
  const bool hasWrongParity = digit % 2 != answer % 2;
  if (_config.Mode == GameMode::EvenOdd && hasWrongParity) return;

  if (placedBy == PlacedBy::Player) _model.SaveState();
  StoreDigit(index, digit, placedBy);
  const CellChangedMeta change = DescribePlacedDigit(index, placedBy);
  if (digit == answer && _data.FastMode == true) _data.Analytics.AddFastModeFillCell(index);
  _model.RaiseCellEvents(change);
  _model.AfterCellStateChanged.Invoke(change, GetCellStateForTrigger(index));
  ++_data.Statistics.Turns;
  if (_model.GetSettingsValue(SettingsItemType::AutoRemoveNotes))
    _model.Edits().RemoveEditsAfterSet(change.CellPosition, digit);
}

void BoardModelCells::StoreDigit(int index, int digit, PlacedBy placedBy) {
  const bool isLocked = placedBy != PlacedBy::Player && digit > 0;
  _data.Cells[index] = isLocked ? _config.LockedValueOf(digit) : digit;
  _data.Edits[index] = 0;
}

CellChangedMeta BoardModelCells::DescribePlacedDigit(int index, PlacedBy placedBy) const {
  CellChangedMeta change;
  change.CellPosition = _config.PositionOf(index);
  if (placedBy == PlacedBy::Hint) change.Type |= EventType::Hint;
  if (placedBy == PlacedBy::Autocomplete) change.Type |= EventType::Autocomplete;
  const CellState state = GetCellState(index);
  const bool isLockedByGame = state == CellState::Constant && placedBy != PlacedBy::Player;
  const bool mayCompleteZones = state == CellState::Ok || isLockedByGame;
  if (mayCompleteZones) change.Type |= _model.CheckFullElement(change.CellPosition, change.Nonet);
  return change;
}

bool BoardModelCells::ClearCell(int index) {
  const bool isBlank = _data.Cells[index] == 0 && _model.Edits().GetBits(index) == 0;
  if (isBlank || !IsCellMutable(index)) return false;
  _model.SaveState();
  _data.Cells[index] = 0;
  _data.Edits[index] = 0;
  _model.RaiseCellEvents({.CellPosition = _config.PositionOf(index)});
  ++_data.Statistics.Turns;
  return true;
}

// Ignores the clue cells of kakuro boards, which always stay empty.
bool BoardModelCells::IsAllCellsFull() const {
  for (int i = 0; i < _config.CellCount(); ++i)
    if (_data.Cells[i] == 0 && !_config.IsClueCell(i)) return false;
  return true;
}

int BoardModelCells::CountEmptyCells() const {
  return _config.CellCount() - CountCorrectCells();
}

int BoardModelCells::CountCorrectCells() const {
  int correctCount = 0;
  for (int i = 0; i < _config.CellCount(); ++i) correctCount += GetCell(i) == _config.CellsData[i];
  return correctCount;
}

int BoardModelCells::CountPresetCells() const {
  return _config.CellCount() - static_cast<int>(std::ranges::count(_config.CellsVisibilityData, 0));
}

}  // namespace game
