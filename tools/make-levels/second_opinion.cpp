#include "tools/make-levels/second_opinion.h"

#include <algorithm>

#include "tools/make-levels/exact_cover.h"

// The board is translated into an exact cover problem: choose options that together cover each item exactly
// once. A group consists of the cells of a sum, or of a single cell that isn't part of any sum. Each option
// fills one group with digits. The items to cover are the groups, and each digit in each row, column, box or
// region.
//
// There are also optional items, which may stay uncovered. Because no two options can cover the same item,
// they prevent combinations of options that contradict each other:
//  - A cell that is part of two sums has nine optional items, one for each digit. The option for the first
//    sum covers all of them except the cell's digit. The option for the second sum covers only the cell's
//    digit. So both options can be chosen only if they enter the same digit into the cell.
//  - If one cell must be smaller than another, the pair also has nine optional items. The option for the
//    smaller cell covers the items from 1 to its digit. The option for the larger cell covers the items from
//    its digit to 9. So both options can be chosen only if the digits are in the right order.

namespace make_levels {
namespace {

class ExactCoverOfBoard {
 public:
  explicit ExactCoverOfBoard(const BoardRules& rules) : _rules(rules) {
    std::array<int, 81> groupsOfCell{};
    for (const Sum& sum : rules.sums) {
      Group& group = _groups.emplace_back(Group{.cells = sum.cells, .total = sum.total});
      for (int cell : sum.cells) {
        const bool isFirstGroup = groupsOfCell[cell] == 0;
        group.isFirstGroupOfCell.push_back(isFirstGroup);
        ++groupsOfCell[cell];
      }
    }
    for (int cell = 0; cell < 81; ++cell)
      if (rules.allowedDigits[cell] && groupsOfCell[cell] == 0)
        _groups.push_back({.cells = {cell}, .isFirstGroupOfCell = {true}, .total = AnyTotal});

    // Each cell that belongs to several groups has nine optional items, and so does each ordered pair of
    // cells. Number these sets of items: first those of the cells, and then those of the pairs.
    _optionalSetOfCell.fill(NoSet);
    for (int cell = 0; cell < 81; ++cell)
      if (groupsOfCell[cell] > 1) _optionalSetOfCell[cell] = _optionalSetCount++;
    _firstSetOfPairs = _optionalSetCount;
    _optionalSetCount += static_cast<int>(rules.orderedPairs.size());
    _requiredItemCount = static_cast<int>(_groups.size() + 9 * _rules.zones.size());
  }

  int CountSolutions(Digits* solution) {
    constexpr int MaxSolutions = 2;
    ExactCover cover(_requiredItemCount, 9 * _optionalSetCount);
    for (int group = 0; group < static_cast<int>(_groups.size()); ++group) {
      std::vector<int> digits;
      AddOptions(cover, group, digits, 0);
    }
    std::vector<int> chosenOptions;
    const int solutionCount = cover.CountSolutions(MaxSolutions, &chosenOptions);
    if (solutionCount > 0 && solution) *solution = ToDigits(chosenOptions);
    return solutionCount;
  }

 private:
  static constexpr int AnyTotal = 0, NoSet = -1;
  struct Group {
    std::vector<int> cells;
    std::vector<bool> isFirstGroupOfCell;  // for each cell, whether no earlier group contains it
    int total;
  };
  struct Option {
    int group;
    std::vector<int> digits;
  };

  Digits ToDigits(const std::vector<int>& chosenOptions) const {
    Digits board{};
    for (int optionIndex : chosenOptions) {
      const Option& option = _options[optionIndex];
      const std::vector<int>& cells = _groups[option.group].cells;
      for (std::size_t i = 0; i < cells.size(); ++i)
        board[cells[i]] = static_cast<std::uint8_t>(option.digits[i]);
    }
    return board;
  }

  // Adds an option for each way to fill the group. `digits` are the digits of its first cells, and `total` is
  // their sum.
  void AddOptions(ExactCover& cover, int groupIndex, std::vector<int>& digits, int total) {
    const Group& group = _groups[groupIndex];
    const bool isGroupFilled = digits.size() == group.cells.size();
    if (isGroupFilled) {
      if (group.total != AnyTotal && total != group.total) return;
      cover.AddOption(FindItems(groupIndex, digits));
      _options.push_back({groupIndex, digits});
      return;
    }
    const int nextCell = group.cells[digits.size()];
    for (int digit = 1; digit <= 9; ++digit) {
      const bool isAllowed = _rules.allowedDigits[nextCell] >> digit & 1;
      const bool isUsed = std::ranges::find(digits, digit) != digits.end();
      if (!isAllowed || isUsed) continue;
      digits.push_back(digit);
      AddOptions(cover, groupIndex, digits, total + digit);
      digits.pop_back();
    }
  }

  // Returns the items that are covered by the option that fills the group with these digits.
  std::vector<int> FindItems(int groupIndex, const std::vector<int>& digits) const {
    const Group& group = _groups[groupIndex];
    std::vector<int> items{groupIndex};
    for (std::size_t i = 0; i < digits.size(); ++i) {
      const int cell = group.cells[i];
      const bool isFirstGroup = group.isFirstGroupOfCell[i];
      if (isFirstGroup) {
        AddItemsOfZones(items, cell, digits[i]);
        AddItemsOfPairs(items, cell, digits[i]);
      }
      const int optionalSet = _optionalSetOfCell[cell];
      if (optionalSet == NoSet) continue;
      for (int digit = 1; digit <= 9; ++digit) {
        const bool isDigitOfCell = digit == digits[i];
        if (isDigitOfCell != isFirstGroup) items.push_back(OptionalItem(optionalSet, digit));
      }
    }
    return items;
  }

  void AddItemsOfZones(std::vector<int>& items, int cell, int digit) const {
    for (std::size_t zone = 0; zone < _rules.zones.size(); ++zone) {
      const bool isInZone = std::ranges::find(_rules.zones[zone], cell) != _rules.zones[zone].end();
      if (isInZone) items.push_back(static_cast<int>(_groups.size() + 9 * zone) + digit - 1);
    }
  }
  void AddItemsOfPairs(std::vector<int>& items, int cell, int digit) const {
    for (std::size_t i = 0; i < _rules.orderedPairs.size(); ++i) {
      const OrderedPair& pair = _rules.orderedPairs[i];
      const int optionalSet = _firstSetOfPairs + static_cast<int>(i);
      if (pair.smallerCell == cell)
        for (int covered = 1; covered <= digit; ++covered)
          items.push_back(OptionalItem(optionalSet, covered));
      if (pair.largerCell == cell)
        for (int covered = digit; covered <= 9; ++covered)
          items.push_back(OptionalItem(optionalSet, covered));
    }
  }
  int OptionalItem(int set, int digit) const { return _requiredItemCount + 9 * set + digit - 1; }

  const BoardRules& _rules;
  std::vector<Group> _groups;
  std::vector<Option> _options;
  int _requiredItemCount = 0;
  // Each set consists of nine optional items, one for each digit.
  int _optionalSetCount = 0;
  int _firstSetOfPairs = 0;
  std::array<int, 81> _optionalSetOfCell;  // NoSet if the cell belongs to only one group
};

}  // namespace

int CountSolutionsByExactCover(const BoardRules& rules, Digits* solution) {
  return ExactCoverOfBoard(rules).CountSolutions(solution);
}

}  // namespace make_levels
