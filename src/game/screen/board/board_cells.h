// The cells of one board. Each shows what the model says; which of them are highlighted follows from the
// selected cell, the digit chosen on the pad and the player's settings. From weakest to strongest: the lines
// and areas of the selected cell, its digit elsewhere, the same digit where it may not be, the cell itself.
#pragma once

#include <vector>

#include "game/core/board/board_model.h"
#include "game/core/board/i_board_view.h"
#include "game/screen/board/cell.h"

namespace game {

class BoardViewBase;

// In what the variants differ. Zones are named by what they complete.
struct HighlightRules {
  static constexpr EventType Lines = EventType::HLineComplete | EventType::VLineComplete;
  static constexpr EventType LinesAndBox = Lines | EventType::NonetComplete;

  EventType Areas = Lines;            // light up with the selected cell
  EventType Duplicates = Lines;       // are searched for its digit
  bool MarksEveryWrongDigit = false;  // among those equal to the selected one; else only that itself
  bool AlwaysClearsToNone = false;    // whatever ClearSelection is asked for
};

class BoardCells final : public IBoardCells, public IBoardViewHighlightable {
 public:
  BoardCells(BoardViewBase& view, BoardModel& model, HighlightRules rules);
  void Add(Cell& cell) { _cells.emplace_back(cell); }  // row by row
  void UnInitialize() { _cellChanged = {}; }

  // --- what the rules of the game ask for
  bool IsCellSelected() const override { return _isCellSelected; }
  void SelectCurrentCell() override;
  void ClearSelection(bool changeFlag, CellModifier modifier) override;
  bool FindRepeatNumbers(CellPosition at, int number) override;

  // --- explanations
  void HighlightCell(CellPosition at, const HighlightParams& params) override;
  engine::Node& GetCellTransform(CellPosition at) const override { return At(at).node(); }

  // --- for the view
  Cell& operator[](int index) const { return *_cells[static_cast<std::size_t>(index)]; }
  Cell& At(CellPosition at) const { return (*this)[_model.Cells().IndexOf(at)]; }
  int Count() const { return static_cast<int>(_cells.size()); }
  int Width() const { return _model.Config().Width; }
  const std::vector<base::Ref<Cell>>& All() const { return _cells; }
  const BoardZones& Zones() const { return _model.Zones(); }
  void Refresh();  // every cell as the model has it, and the selection
  void RefreshEntered();
  void UpdateSelection();
  // While the game fills cells by itself, digits are not compared.
  void SetComparesDigits(bool compares) { _comparesDigits = compares; }

  // None while the game is paused.
  Cell* GetCellOrDefault(base::Vec2 world) const;
  void OnCellClick(const Cell& cell);

 private:
  void OnCellChanged(const CellChangedMeta& meta);
  bool KeepsHighlights(int index, EventType type) const;  // a change of that kind, which isn't shown yet
  void Show(int index, bool isByHint);
  void UpdateSelection(CellChangedMeta meta);
  // No cell: the digit comes from the number pad.
  void HighlightSameNumbers(std::optional<CellPosition> at, int number);
  void HighlightChosenNumber(int number);
  void HighlightRepeatErrorNumbers(CellPosition at, int number);
  bool IsHasMistake(CellPosition at, int number) const;
  bool IsOn(base::SettingsItemType item) const { return _model.GetSettingsValue(item); }
  // Calls `visit(zone)` for every zone of these kinds that holds the cell at that place.
  template <class Visit>
  void ForEachZone(CellPosition at, EventType kinds, Visit visit) const;

  BoardViewBase& _view;
  BoardModel& _model;
  HighlightRules _rules;
  std::vector<base::Ref<Cell>> _cells;
  bool _isCellSelected = false;
  bool _comparesDigits = true;
  base::Subscription _cellChanged;
};

}  // namespace game
