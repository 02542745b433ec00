// The cells of one board. Shows the digits and notes of the BoardModel, and decides which cells are
// highlighted.
//
// Later highlights replace earlier ones: first the rows, columns and boxes of the selected cell, then equal
// digits, then repeated digits that break the rules, and last the selected cell itself.
#pragma once

#include <vector>

#include "game/core/board/board_model.h"
#include "game/core/board/i_board_view.h"
#include "game/screen/board/cell.h"

namespace game {

class BoardViewBase;

// What is highlighted on a board. Rows, columns and other areas are identified by their completion flags, for
// example `HLineComplete` for rows.
struct HighlightRules {
  static constexpr EventType Lines = EventType::HLineComplete | EventType::VLineComplete;
  static constexpr EventType LinesAndBox = Lines | EventType::NonetComplete;

  EventType HighlightedAreas = Lines;           // areas that are highlighted together with the selected cell
  EventType AreasCheckedForDuplicates = Lines;  // areas that are searched for repeated digits
  bool MarksEveryWrongDigit = false;            // marks all wrong copies of the selected digit
  bool AlwaysClearsToNone = false;              // if true, ClearSelection() ignores its `modifier`
};

class BoardCells final : public IBoardCells, public IBoardViewHighlightable {
 public:
  BoardCells(BoardViewBase& view, BoardModel& model, HighlightRules rules);
  void Add(Cell& cell) { _cells.emplace_back(cell); }  // call this from left to right, row by row
  void UnInitialize() { _cellChanged = {}; }

  // --- IBoardCells
  bool IsCellSelected() const override { return _isCellSelected; }
  void SelectCurrentCell() override;
  void ClearSelection(SelectionChange change, CellModifier modifier) override;
  bool FindRepeatNumbers(CellPosition position, int number) override;

  // --- IBoardViewHighlightable
  void HighlightCell(CellPosition position, const HighlightParams& params) override;
  engine::Node& GetCellTransform(CellPosition position) const override { return CellAt(position).node(); }
  bool HasSigns() const override { return !_model.Config().SignsInfo.empty(); }

  // --- for the board view
  Cell& operator[](int index) const { return *_cells[static_cast<std::size_t>(index)]; }
  Cell& CellAt(CellPosition position) const { return (*this)[_model.Cells().IndexOf(position)]; }
  int Count() const { return static_cast<int>(_cells.size()); }
  int Width() const { return _model.Config().Width; }
  const std::vector<base::Ref<Cell>>& All() const { return _cells; }
  const BoardZones& Zones() const { return _model.Zones(); }
  void UpdateCells();  // updates all cells from the model, then the highlights
  void RefreshEnteredDigits();
  void UpdateSelection();
  // Turns two kinds of highlights on or off: digits that equal the selected one, and repeated digits that
  // break the rules. They are off while autocomplete fills cells.
  void SetHighlightsEqualDigits(bool isEnabled) { _highlightsEqualDigits = isEnabled; }

  // Returns null if no cell is at this world position, or if the level is paused.
  Cell* GetCellOrDefault(base::Vec2 worldPosition) const;
  void OnCellClick(const Cell& cell);

 private:
  void OnCellChanged(const CellChangedMeta& change);
  // Returns true if the change only affects notes in a cell that isn't selected. Call this before
  // ShowCellContent(), because it needs the digit that the cell showed before the change.
  bool AreHighlightsUnaffected(int index, EventType type) const;
  void ShowCellContent(int index);
  void UpdateHighlights(const CellChangedMeta& change);
  void HighlightOnlyLastSelectedDigit(CellPosition changedPosition);
  void AnimateCompletedAreas(CellChangedMeta change);
  void HighlightAreasAround(CellPosition selectedPosition);
  // `selectedPosition` is empty if the digit was chosen on the number pad.
  void HighlightSameNumbers(std::optional<CellPosition> selectedPosition, int number);
  void HighlightChosenNumber(int number);
  void HighlightRepeatErrorNumbers(CellPosition position, int number);
  bool IsHasMistake(CellPosition position, int number) const;
  bool IsSettingOn(base::SettingsItemType item) const { return _model.GetSettingsValue(item); }
  // Calls `visit(zone)` for each zone of these kinds that contains the cell, for example its row.
  template <class Visit>
  void ForEachZone(CellPosition position, EventType kinds, Visit visit) const;

  BoardViewBase& _view;
  BoardModel& _model;
  HighlightRules _rules;
  std::vector<base::Ref<Cell>> _cells;
  bool _isCellSelected = false;
  bool _highlightsEqualDigits = true;
  base::Subscription _cellChanged;
};

}  // namespace game
