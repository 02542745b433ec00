// Solves exact cover problems with the "dancing links" algorithm. It chooses options so that each item is
// covered exactly once. The algorithm is slow, but because it knows nothing about Sudoku, it can verify the
// results of the solvers that generate levels.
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
  // The first `items` items must be covered exactly once. They are followed by `optional` items, which are
  // covered at most once.
  explicit ExactCover(int items, int optional = 0);

  // Options are numbered from 0 in the order in which they are added.
  void AddOption(std::span<const int> items);

  // Counts the solutions, but stops at `limit`. `first` receives the options of the first solution.
  int CountSolutions(int limit, std::vector<int>* first = nullptr);

 private:
  struct Node {
    int left, right, up, down;
    int item;  // index of the head of this column
    int option;
  };
  void Cover(int item);
  void Uncover(int item);
  int FindItemWithFewestOptions() const;
  void Search(int limit, std::vector<int>* first);

  std::vector<Node> _nodes;       // node 0 is the root, followed by one head for each item
  std::vector<int> _optionsLeft;  // indexed by head
  int _options = 0;
  int _found = 0;
  std::vector<int> _chosen;
};

}  // namespace make_levels
