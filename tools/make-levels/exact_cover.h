// Solves exact cover problems with the "dancing links" algorithm: chooses options so that each item is
// covered exactly once. It is slow, but can check the results of the solvers that generate levels, because it
// knows nothing about Sudoku.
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
  // The first `requiredItems` items must be covered exactly once, and the next `optionalItems` at most once.
  explicit ExactCover(int requiredItems, int optionalItems = 0);

  // Options are numbered from 0 in the order in which they are added.
  void AddOption(std::span<const int> items);

  // Counts the solutions, but stops at `limit`. `firstSolution` receives the options of the first solution.
  int CountSolutions(int limit, std::vector<int>* firstSolution = nullptr);

 private:
  // Each row of the matrix is an option, and each column is an item. Each row and each column is a circular
  // linked list.
  struct Node {
    int left = 0, right = 0, up = 0, down = 0;
    int head = 0;  // the first node of the column, which stands for the item
    int option = 0;
  };
  void CoverItem(int head);
  void UncoverItem(int head);
  int FindItemWithFewestOptions() const;
  void SearchSolutions(int limit, std::vector<int>* firstSolution);

  static constexpr int Root = 0;
  std::vector<Node> _nodes;            // the root, followed by one head for each item
  std::vector<int> _remainingOptions;  // the number of options for each item, indexed by head
  int _optionCount = 0;
  int _solutionCount = 0;
  std::vector<int> _chosenOptions;
};

}  // namespace make_levels
