#include "tools/make-levels/exact_cover.h"

namespace make_levels {

ExactCover::ExactCover(int items, int optional) : _optionsLeft(1 + items + optional) {
  _nodes.push_back({0, 0, 0, 0, 0, 0});
  for (int head = 1; head <= items + optional; ++head) {
    const bool isOptional = head > items;  // the root only lists the items that must be covered
    const int left = isOptional ? head : _nodes[0].left;
    const int right = isOptional ? head : 0;
    _nodes.push_back({left, right, head, head, head, 0});
    _nodes[left].right = head;
    _nodes[right].left = head;
  }
}

void ExactCover::AddOption(std::span<const int> items) {
  const int first = static_cast<int>(_nodes.size());
  const int last = first + static_cast<int>(items.size()) - 1;
  for (int node = first; node <= last; ++node) {
    const int head = items[node - first] + 1;
    const int above = _nodes[head].up;
    _nodes.push_back(
        {node == first ? last : node - 1, node == last ? first : node + 1, above, head, head, _options});
    _nodes[above].down = node;
    _nodes[head].up = node;
    ++_optionsLeft[head];
  }
  ++_options;
}

void ExactCover::Cover(int item) {
  _nodes[_nodes[item].right].left = _nodes[item].left;
  _nodes[_nodes[item].left].right = _nodes[item].right;
  for (int row = _nodes[item].down; row != item; row = _nodes[row].down)
    for (int node = _nodes[row].right; node != row; node = _nodes[node].right) {
      _nodes[_nodes[node].down].up = _nodes[node].up;
      _nodes[_nodes[node].up].down = _nodes[node].down;
      --_optionsLeft[_nodes[node].item];
    }
}

void ExactCover::Uncover(int item) {
  for (int row = _nodes[item].up; row != item; row = _nodes[row].up)
    for (int node = _nodes[row].left; node != row; node = _nodes[node].left) {
      _nodes[_nodes[node].down].up = node;
      _nodes[_nodes[node].up].down = node;
      ++_optionsLeft[_nodes[node].item];
    }
  _nodes[_nodes[item].right].left = item;
  _nodes[_nodes[item].left].right = item;
}

int ExactCover::FindItemWithFewestOptions() const {
  int best = _nodes[0].right;
  for (int item = best; item != 0; item = _nodes[item].right)
    if (_optionsLeft[item] < _optionsLeft[best]) best = item;
  return best;
}

void ExactCover::Search(int limit, std::vector<int>* first) {
  const int item = FindItemWithFewestOptions();
  if (item == 0) {
    if (_found++ == 0 && first) *first = _chosen;
    return;
  }
  Cover(item);
  for (int row = _nodes[item].down; row != item && _found < limit; row = _nodes[row].down) {
    _chosen.push_back(_nodes[row].option);
    for (int node = _nodes[row].right; node != row; node = _nodes[node].right) Cover(_nodes[node].item);
    Search(limit, first);
    for (int node = _nodes[row].left; node != row; node = _nodes[node].left) Uncover(_nodes[node].item);
    _chosen.pop_back();
  }
  Uncover(item);
}

int ExactCover::CountSolutions(int limit, std::vector<int>* first) {
  _found = 0;
  Search(limit, first);
  return _found;
}

}  // namespace make_levels
