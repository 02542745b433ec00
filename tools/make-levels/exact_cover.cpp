/*
 * Counts exact covers by backtracking over a matrix of linked nodes. The constructor creates the
 * column heads, AddOption() appends rows, and CountSolutions() then searches. Choosing an option
 * unlinks its items and the options that conflict with it, and going back relinks them in exactly
 * the opposite order, so the matrix is unchanged after a search.
 */
#include "tools/make-levels/exact_cover.h"

namespace make_levels {

ExactCover::ExactCover(int requiredItems, int optionalItems)
    : _remainingOptions(1 + requiredItems + optionalItems) {
  _nodes.push_back({});
  for (int head = 1; head <= requiredItems + optionalItems; ++head) {
    // The root's circular list only contains the items that must be covered.
    const bool isOptional = head > requiredItems;
    // A required head goes to the end of the root's list, just before the root. An optional head
    // only links to itself, so the search never has to pick it, but it can still be covered by an
    // option. Item 0 has head 1, because node 0 is the root.
    const int left = isOptional ? head : _nodes[Root].left;
    const int right = isOptional ? head : Root;
    _nodes.push_back({.left = left, .right = right, .up = head, .down = head, .head = head});
    _nodes[left].right = head;
    _nodes[right].left = head;
  }
}

// The items must be different and count from 0. Options must be added between searches, not during
// one.
void ExactCover::AddOption(std::span<const int> items) {
  const int firstNode = static_cast<int>(_nodes.size());
  const int lastNode = firstNode + static_cast<int>(items.size()) - 1;
  for (int node = firstNode; node <= lastNode; ++node) {
    const int head = items[node - firstNode] + 1;
    // The head's upper neighbor is the last node of the circular column, so the new node goes to
    // the bottom.
    const int above = _nodes[head].up;
    _nodes.push_back({.left = node == firstNode ? lastNode : node - 1,
                      .right = node == lastNode ? firstNode : node + 1,
                      .up = above,
                      .down = head,
                      .head = head,
                      .option = _optionCount});
    _nodes[above].down = node;
    _nodes[head].up = node;
    ++_remainingOptions[head];
  }
  ++_optionCount;
}

// Removes an item, and all options that contain it.
void ExactCover::CoverItem(int head) {
  // The removed node keeps its own links, which is what lets UncoverItem() put it back without any
  // other record.
  _nodes[_nodes[head].right].left = _nodes[head].left;
  _nodes[_nodes[head].left].right = _nodes[head].right;
  for (int row = _nodes[head].down; row != head; row = _nodes[row].down)
    for (int node = _nodes[row].right; node != row; node = _nodes[node].right) {
      _nodes[_nodes[node].down].up = _nodes[node].up;
      _nodes[_nodes[node].up].down = _nodes[node].down;
      --_remainingOptions[_nodes[node].head];
    }
}

// Undoes CoverItem(). Items must be uncovered in reverse order.
void ExactCover::UncoverItem(int head) {
  // Walks up and left, where CoverItem() walked down and right, so that each node finds the
  // neighbors it had when it was removed.
  for (int row = _nodes[head].up; row != head; row = _nodes[row].up)
    for (int node = _nodes[row].left; node != row; node = _nodes[node].left) {
      _nodes[_nodes[node].down].up = node;
      _nodes[_nodes[node].up].down = node;
      ++_remainingOptions[_nodes[node].head];
    }
  _nodes[_nodes[head].right].left = head;
  _nodes[_nodes[head].left].right = head;
}

// Returns the root if all items are covered.
int ExactCover::FindItemWithFewestOptions() const {
  // If nothing is left to cover, the root is its own neighbor and is returned. An item without
  // options wins with 0, so a dead end is noticed at once.
  int bestHead = _nodes[Root].right;
  for (int head = bestHead; head != Root; head = _nodes[head].right)
    if (_remainingOptions[head] < _remainingOptions[bestHead]) bestHead = head;
  return bestHead;
}

void ExactCover::SearchSolutions(int limit, std::vector<int>* firstSolution) {
  const int item = FindItemWithFewestOptions();
  const bool isSolved = item == Root;
  if (isSolved) {
    if (_solutionCount == 0 && firstSolution) *firstSolution = _chosenOptions;
    ++_solutionCount;
    return;
  }
  CoverItem(item);
  // Reaching the limit only stops the loop. The calls still uncover all they covered, so that
  // CountSolutions() can be called again.
  for (int row = _nodes[item].down; row != item && _solutionCount < limit; row = _nodes[row].down) {
    _chosenOptions.push_back(_nodes[row].option);
    for (int node = _nodes[row].right; node != row; node = _nodes[node].right) CoverItem(_nodes[node].head);
    SearchSolutions(limit, firstSolution);
    for (int node = _nodes[row].left; node != row; node = _nodes[node].left) UncoverItem(_nodes[node].head);
    _chosenOptions.pop_back();
  }
  UncoverItem(item);
}

int ExactCover::CountSolutions(int limit, std::vector<int>* firstSolution) {
  _solutionCount = 0;
  SearchSolutions(limit, firstSolution);
  return _solutionCount;
}

}  // namespace make_levels
