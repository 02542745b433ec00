#include "tools/make-levels/rules_solver.h"

#include <algorithm>
#include <bit>

namespace make_levels {
namespace {

constexpr int MaxGuesses = 3000;

int CountDigits(DigitSet digits) {
  return std::popcount(digits);
}
bool IsOne(DigitSet digits) {
  return std::has_single_bit(digits);
}

bool Strike(DigitSet& notes, DigitSet kept) {
  const DigitSet before = notes;
  notes &= kept;
  return notes != before;
}

}  // namespace

SumChoices::SumChoices(const Sum& sum) : cells(sum.cells) {
  for (int digits = 0; digits <= AllDigits; digits += 2) {
    if (std::popcount(static_cast<unsigned>(digits)) != static_cast<int>(cells.size())) continue;
    int total = 0;
    for (int digit = 1; digit <= 9; ++digit)
      if (digits >> digit & 1) total += digit;
    if (total == sum.total) choices.push_back(static_cast<DigitSet>(digits));
  }
}

bool SumChoices::Narrow(Notes& notes) const {
  DigitSet present = 0;
  DigitSet placed = 0;
  for (int cell : cells) {
    present |= notes[cell];
    if (IsOne(notes[cell])) placed |= notes[cell];
  }
  DigitSet possible = 0;
  DigitSet needed = AllDigits;
  for (DigitSet choice : choices) {
    const bool fits = (choice & ~present) == 0 && (placed & ~choice) == 0 &&
                      std::ranges::all_of(cells, [&](int cell) { return notes[cell] & choice; });
    if (!fits) continue;
    possible |= choice;
    needed &= choice;
  }
  bool changed = false;
  DigitSet once = 0;
  DigitSet twice = 0;
  for (int cell : cells) {
    const DigitSet others = IsOne(notes[cell]) ? 0 : placed;
    changed |= Strike(notes[cell], possible & ~others);
    twice |= once & notes[cell];
    once |= notes[cell];
  }
  const DigitSet onlyHere = needed & once & ~twice;
  for (int cell : cells)
    if (notes[cell] & onlyHere) changed |= Strike(notes[cell], onlyHere);
  return changed;
}

std::vector<Sum> SumsLeftOver(const BoardRules& rules) {
  std::vector<Sum> leftOver;
  for (const auto& zone : rules.zones) {
    std::array<bool, 81> isLeft{};
    for (int cell : zone) isLeft[cell] = true;
    int total = 45;
    for (const Sum& sum : rules.sums) {
      const auto isInside = [&](int cell) { return std::ranges::find(zone, cell) != zone.end(); };
      if (!std::ranges::all_of(sum.cells, isInside)) continue;
      total -= sum.total;
      for (int cell : sum.cells) isLeft[cell] = false;
    }
    Sum rest{{}, total};
    for (int cell : zone)
      if (isLeft[cell]) rest.cells.push_back(cell);
    if (!rest.cells.empty() && rest.cells.size() < zone.size()) leftOver.push_back(std::move(rest));
  }
  return leftOver;
}

bool NarrowRising(Notes& notes, std::pair<int, int> cells) {
  auto& [smaller, larger] = cells;
  const DigitSet below = std::bit_floor(notes[larger]) - 1;
  const DigitSet upTo = (notes[smaller] & -notes[smaller]) * 2 - 1;
  const bool changed = Strike(notes[smaller], below);
  return Strike(notes[larger], ~upTo) || changed;
}

RulesSolver::RulesSolver(const BoardRules& rules) : _rules(rules) {
  for (const Sum& sum : rules.sums) _sums.emplace_back(sum);
  for (const Sum& sum : SumsLeftOver(rules)) _sums.emplace_back(sum);
}

// Removes notes that contradict the rule that each row, column, box or region contains each digit once.
// Returns false if some digit is no longer possible in any cell of one of them.
bool RulesSolver::StrikeZones(Notes& notes, bool& changed) const {
  for (const auto& zone : _rules.zones) {
    DigitSet once = 0, twice = 0, placed = 0;
    for (int cell : zone) {
      twice |= once & notes[cell];
      once |= notes[cell];
      if (IsOne(notes[cell])) placed |= notes[cell];
    }
    if (once != AllDigits) return false;
    const DigitSet onlyHere = once & ~twice;
    for (int cell : zone) {
      if (IsOne(notes[cell])) continue;
      if (notes[cell] & onlyHere)
        changed |= Strike(notes[cell], onlyHere);
      else
        changed |= Strike(notes[cell], ~placed);
    }
  }
  return true;
}

bool RulesSolver::Propagate(Notes& notes) {
  for (bool changed = true; changed;) {
    changed = false;
    ++_rounds;
    if (!StrikeZones(notes, changed)) return false;
    for (const SumChoices& sum : _sums) changed |= sum.Narrow(notes);
    for (const auto& cells : _rules.rising) {
      if (!notes[cells.first] || !notes[cells.second]) return false;
      changed |= NarrowRising(notes, cells);
    }
    for (int cell = 0; cell < 81; ++cell)
      if (_rules.allowed[cell] && !notes[cell]) return false;
  }
  return true;
}

void RulesSolver::Search(Notes notes, int limit) {
  if (!Propagate(notes)) return;
  int best = -1;
  for (int cell = 0; cell < 81; ++cell)
    if (CountDigits(notes[cell]) > 1 && (best < 0 || CountDigits(notes[cell]) < CountDigits(notes[best])))
      best = cell;
  if (best < 0) {
    Digits& solution = _solutions.emplace_back();
    for (int cell = 0; cell < 81; ++cell)
      solution[cell] = notes[cell] ? static_cast<std::uint8_t>(std::countr_zero(notes[cell])) : 0;
    return;
  }
  for (int digit = 1; digit <= 9; ++digit) {
    if (!(notes[best] >> digit & 1)) continue;
    if (static_cast<int>(_solutions.size()) >= limit || ++_guesses > MaxGuesses) return;
    Notes guess = notes;
    guess[best] = 1 << digit;
    Search(guess, limit);
  }
}

int RulesSolver::CountOpenCells() {
  Notes notes = _rules.allowed;
  if (!Propagate(notes)) return 81;
  return static_cast<int>(
      std::ranges::count_if(notes, [](DigitSet digits) { return CountDigits(digits) > 1; }));
}

int RulesSolver::CountSolutions(int limit) {
  _solutions.clear();
  _guesses = _rounds = 0;
  Search(_rules.allowed, limit);
  return _guesses > MaxGuesses ? limit : static_cast<int>(_solutions.size());
}

}  // namespace make_levels
