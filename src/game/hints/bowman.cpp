// Bowman's bingo: assume that a cell contains one of its wrong notes, and follow the consequences. Cells that
// are left with only one note must contain that digit. If two cells of the same row, column or box then need
// the same digit, the assumption was wrong, and the note can be removed.
//
// Most assumptions don't lead to a contradiction. QuickTrial detects this with fast operations on sets of
// cells. It can do so because the order in which the consequences are followed doesn't change the result. If
// an assumption causes no contradiction, neither do its consequences, so they don't need a trial of their
// own.
//
// If there is a contradiction, ShownTrial follows the chain again, in the order in which the explanation
// shows it.
#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"

namespace game {
namespace {

using PerCell = std::array<int, GridCells>;

class QuickTrial {
 public:
  QuickTrial(const PerCell& masks, const PerCell& givens) {
    for (int cell = 0; cell < GridCells; ++cell) {
      const CellSet self = CellSet::Of(cell);
      const int count = CountBits(masks[cell]);
      _notes.masks[cell] = static_cast<std::uint16_t>(masks[cell]);
      for (int digit : Bits(masks[cell])) _notes.holders[digit] |= self;
      if (count == 2) _pairs |= self;
      if (const int digit = count == 1 ? LowestBit(masks[cell]) : givens[cell]) _settled[digit] |= self;
    }
  }

  bool Clashes(int assumed, int digit) {
    const CellSet hit = grid.peers[assumed] & _notes.holders[digit];
    CellSet forced = hit & _pairs;
    if (!forced.Any() || _harmless[digit].Has(assumed)) return false;
    DigitSets followed{};
    Notes notes = _notes;
    notes.holders[digit] -= hit;
    for (int cell : hit) notes.masks[cell] &= ~(1 << digit);
    while (forced.Any()) {
      const int cell = forced.First();
      forced -= CellSet::Of(cell);
      const int mask = notes.masks[cell];
      const int only = LowestBit(mask);
      const CellSet related = grid.peers[cell] - CellSet::Of(assumed);
      if ((related & _settled[only]).Any()) return true;
      followed[only] |= CellSet::Of(cell);
      const CellSet losing = related & notes.holders[only];
      notes.holders[only] -= losing;
      for (int loser : losing) {
        const int left = notes.masks[loser] &= ~mask;
        if (!left) return true;
        if (CountBits(left) == 1) forced |= CellSet::Of(loser);
      }
    }
    // The loop above hasn't compared the assumed digit with the cells around it. If one of them already has
    // this digit, the consequences may still lead to a contradiction when they are tried on their own. So
    // don't mark them as harmless in this case.
    if (!(grid.peers[assumed] & _settled[digit]).Any())
      for (int other = 1; other <= GridSize; ++other) _harmless[other] |= followed[other];
    return false;
  }

 private:
  using DigitSets = std::array<CellSet, GridSize + 1>;
  struct Notes {
    std::array<std::uint16_t, GridCells> masks{};
    DigitSets holders{};
  };

  Notes _notes;
  CellSet _pairs;
  DigitSets _settled{};   // cells with a given digit or a single note at the start
  DigitSets _harmless{};  // assumptions that don't lead to a contradiction
};

// Follows the chain of consequences in the order in which a person would: first all cells that follow
// directly from the assumption, then those that follow from these cells, and so on.
class ShownTrial {
 public:
  ShownTrial(const PerCell& masks, const PerCell& givens, SmartHintBowmanSolution& found)
      : _notes(masks), _givens(givens), _hint(found) {}

  bool Follow(int assumed, int digit) {
    _assumed = assumed;
    std::vector<int> layer;
    for (int cell : grid.peers[assumed]) {
      if (!SmartHintHelper::HasEdit(_notes[cell], digit)) continue;
      _hint.BowmanBad1.push_back({cell, 1 << digit});
      _notes[cell] = SmartHintHelper::RemoveEdit(_notes[cell], digit);
      if (CountBits(_notes[cell]) != 1) continue;
      _hint.BowmanIsolated1.push_back({cell, _notes[cell]});
      layer.push_back(cell);
    }
    while (!layer.empty() && _hint.BowmanInvalidCells.empty()) layer = FollowLayer(layer);
    return !_hint.BowmanInvalidCells.empty();
  }

 private:
  std::vector<int> FollowLayer(const std::vector<int>& layer) {
    CellSet settled = CellSet::Of(_assumed);
    for (int cell : layer) settled |= CellSet::Of(cell);
    std::vector<int> next;
    for (int cell : layer) {
      const int mask = _notes[cell];
      if (!mask) continue;
      if (_hint.BowmanInvalidCells.empty()) FindClash(cell);
      CellSet related = grid.peers[cell] - settled;
      for (const auto& [invalid, notes] : _hint.BowmanInvalidCells) related -= CellSet::Of(invalid);

      const std::size_t known = next.size();
      for (int other : related) {
        if (!(_notes[other] & mask)) continue;
        _hint.BowmanBad2.push_back({other, mask});
        _notes[other] &= ~mask;
        if (CountBits(_notes[other]) == 1) next.push_back(other);
      }
      if (next.size() == known) continue;
      for (int isolated : next) _hint.BowmanIsolated2.push_back({isolated, _notes[isolated]});
    }
    return next;
  }

  void FindClash(int cell) {
    const int mask = _notes[cell];
    for (int other : grid.peers[cell] - CellSet::Of(_assumed)) {
      const int given = _givens[other];
      if (given ? mask != 1 << given : mask != _notes[other]) continue;
      _hint.BowmanInvalidCells = {{cell, mask}, {other, given ? 0 : _notes[other]}};
      _hint.BowmanInvalidCellIsNum = given != 0;
      return;
    }
  }

  PerCell _notes;
  const PerCell& _givens;
  SmartHintBowmanSolution& _hint;
  int _assumed = 0;
};

}  // namespace

const SmartHintSolution* SmartHintProvider::Bowman() {
  const PerCell& masks = NotedDigits().masks;
  const std::span<const int> isGiven = Board().Givens();
  PerCell givens{};
  for (int cell = 0; cell < GridCells; ++cell) givens[cell] = isGiven[cell] ? SolutionOf(cell) : 0;
  QuickTrial trial(masks, givens);
  for (int count = 2; count <= GridSize; ++count) {
    for (int cell = 0; cell < GridCells; ++cell) {
      if (CountBits(masks[cell]) != count) continue;
      for (int digit : Bits(SmartHintHelper::RemoveEdit(masks[cell], SolutionOf(cell)))) {
        if (!trial.Clashes(cell, digit)) continue;
        _bowmanHint = {};
        if (!ShownTrial(masks, givens, _bowmanHint).Follow(cell, digit)) continue;
        _bowmanHint.Type = HintSolution::bowman;
        _bowmanHint.Num = digit;
        _bowmanHint.Cell = SmartHintHelper::IndexToCoord(cell);
        _bowmanHint.CorrectedEdits = {{cell, SmartHintHelper::RemoveEdit(masks[cell], digit)}};
        return &_bowmanHint;
      }
    }
  }
  return nullptr;
}

}  // namespace game
