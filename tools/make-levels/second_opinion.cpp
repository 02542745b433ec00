#include "tools/make-levels/second_opinion.h"

#include <algorithm>

#include "tools/make-levels/exact_cover.h"

// The board is translated into an exact cover problem. Each option fills a group of cells at once: either all
// cells of a sum, with digits that add up to it, or a single cell that isn't part of any sum. There is one
// item for each group of cells, and one for each digit in each row, column, box or region.
//
// Optional items, which may stay uncovered, prevent combinations of options that contradict each other:
//  - A cell that is part of two sums has nine optional items, one for each digit. The option for the
//    first sum covers all of them except its own digit. The option for the second sum covers only its own
//    digit. So both can be chosen only if their digits are equal.
//  - If the first of two cells must be smaller, the pair also has nine optional items. The first cell covers
//    those up to its digit, and the second cell those from its digit on. So both can be chosen only if the
//    first digit is smaller.

namespace make_levels {
namespace {

class CoverBuilder {
 public:
  explicit CoverBuilder(const BoardRules& rules) : _rules(rules) {
    std::array<int, 81> groupsOfCell{};
    for (const Sum& sum : rules.sums) {
      _groups.push_back({sum.cells, {}, sum.total});
      for (int cell : sum.cells) _groups.back().comesFirst.push_back(groupsOfCell[cell]++ == 0);
    }
    for (int cell = 0; cell < 81; ++cell)
      if (rules.allowed[cell] && groupsOfCell[cell] == 0) _groups.push_back({{cell}, {true}, AnyTotal});
    for (int cell = 0; cell < 81; ++cell)
      if (groupsOfCell[cell] > 1) _shared[cell] = _optional++;
    _firstRising = _optional;
    _optional += static_cast<int>(rules.rising.size());
  }

  int Count(Digits* solution) {
    const int needed = static_cast<int>(_groups.size() + 9 * _rules.zones.size());
    ExactCover cover(needed, 9 * _optional);
    _firstOptional = needed;
    for (int group = 0; group < static_cast<int>(_groups.size()); ++group) {
      std::vector<int> digits;
      AddOptions(cover, group, digits, 0);
    }
    std::vector<int> chosen;
    const int found = cover.CountSolutions(2, &chosen);
    if (found && solution) {
      *solution = {};
      for (int option : chosen) {
        const Group& group = _groups[_options[option].group];
        for (std::size_t i = 0; i < group.cells.size(); ++i)
          (*solution)[group.cells[i]] = static_cast<std::uint8_t>(_options[option].digits[i]);
      }
    }
    return found;
  }

 private:
  static constexpr int AnyTotal = 0;
  struct Group {
    std::vector<int> cells;
    std::vector<bool> comesFirst;  // for each cell, whether no earlier group contains it
    int total;
  };
  struct Option {
    int group;
    std::vector<int> digits;
  };

  void AddOptions(ExactCover& cover, int group, std::vector<int>& digits, int total) {
    const Group& filled = _groups[group];
    if (digits.size() == filled.cells.size()) {
      if (filled.total != AnyTotal && total != filled.total) return;
      cover.AddOption(ItemsOf(group, digits));
      _options.push_back({group, digits});
      return;
    }
    for (int digit = 1; digit <= 9; ++digit) {
      if (!(_rules.allowed[filled.cells[digits.size()]] >> digit & 1)) continue;
      if (std::ranges::find(digits, digit) != digits.end()) continue;
      digits.push_back(digit);
      AddOptions(cover, group, digits, total + digit);
      digits.pop_back();
    }
  }

  std::vector<int> ItemsOf(int group, const std::vector<int>& digits) const {
    std::vector<int> items{group};
    for (std::size_t i = 0; i < digits.size(); ++i) {
      const int cell = _groups[group].cells[i];
      const bool comesFirst = _groups[group].comesFirst[i];
      if (comesFirst) AddZones(items, cell, digits[i]);
      if (comesFirst) AddRising(items, cell, digits[i]);
      if (_shared[cell] < 0) continue;
      for (int digit = 1; digit <= 9; ++digit)
        if ((digit == digits[i]) != comesFirst) items.push_back(OptionalItem(_shared[cell], digit));
    }
    return items;
  }

  void AddZones(std::vector<int>& items, int cell, int digit) const {
    for (std::size_t zone = 0; zone < _rules.zones.size(); ++zone)
      if (std::ranges::find(_rules.zones[zone], cell) != _rules.zones[zone].end())
        items.push_back(static_cast<int>(_groups.size() + 9 * zone) + digit - 1);
  }
  void AddRising(std::vector<int>& items, int cell, int digit) const {
    for (std::size_t i = 0; i < _rules.rising.size(); ++i) {
      const int pair = _firstRising + static_cast<int>(i);
      if (_rules.rising[i].first == cell)
        for (int taken = 1; taken <= digit; ++taken) items.push_back(OptionalItem(pair, taken));
      if (_rules.rising[i].second == cell)
        for (int taken = digit; taken <= 9; ++taken) items.push_back(OptionalItem(pair, taken));
    }
  }
  int OptionalItem(int set, int digit) const { return _firstOptional + 9 * set + digit - 1; }

  const BoardRules& _rules;
  std::vector<Group> _groups;
  std::vector<Option> _options;
  std::array<int, 81> _shared = [] {
    std::array<int, 81> none;
    none.fill(-1);
    return none;
  }();
  int _optional = 0;  // the number of sets of nine optional items
  int _firstRising = 0;
  int _firstOptional = 0;
};

}  // namespace

int CountByCover(const BoardRules& rules, Digits* solution) {
  return CoverBuilder(rules).Count(solution);
}

}  // namespace make_levels
