// Exact cover by dancing links: choose options so that every item is covered once. Slow and sure, it knows
// nothing of puzzles, which makes it the second opinion on every level.
//
//   ExactCover cover(324);
//   cover.AddOption({cellItem, rowItem, columnItem, boxItem});
//   const int solutions = cover.CountSolutions(2, &chosenOptions);
#pragma once

#include <span>
#include <vector>

namespace make_levels {

class ExactCover {
 public:
  // The first items have to be covered, the `optional` ones after them may be, but never twice.
  explicit ExactCover(int items, int optional = 0);

  // Options are numbered in the order in which they come.
  void AddOption(std::span<const int> items);

  // Counts no further than `limit`. `first` receives the options of the first solution.
  int CountSolutions(int limit, std::vector<int>* first = nullptr);

 private:
  struct Node {
    int left, right, up, down;
    int item;  // the head of its column
    int option;
  };
  void Cover(int item);
  void Uncover(int item);
  int NarrowestItem() const;
  void Search(int limit, std::vector<int>* first);

  std::vector<Node> _nodes;       // 0 is the root, then the heads
  std::vector<int> _optionsLeft;  // for each head
  int _options = 0;
  int _found = 0;
  std::vector<int> _chosen;
};

}  // namespace make_levels
