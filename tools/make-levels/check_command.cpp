/*
 * Answers a stream of classic puzzles, one per line, with tab-separated text in the detail the
 * caller asks for: the number of solutions, the solution with its grade, or the steps that solve
 * it. CheckPuzzles() parses a line and passes the digits to a PuzzleChecker, which counts the
 * solutions first and grades a puzzle only if there is exactly one. The same Grader serves the
 * whole run.
 */
#include <istream>
#include <ostream>
#include <string>

#include "base/text.h"
#include "tools/make-levels/commands.h"
#include "tools/make-levels/grid.h"
#include "tools/make-levels/level_kinds.h"

namespace make_levels {
namespace {

std::string_view NameOf(base::LevelDifficulty difficulty) {
  for (const NamedDifficulty& named : Difficulties)
    if (named.value == difficulty) return named.name;
  return "unexplained";  // the hints can't explain every step
}

// Relies on grade.steps and ClassicSteps() having the same order: the number at an index tells how
// often the technique at that index was used.
std::string ListTechniques(const Grade& grade) {
  std::string names;
  for (std::size_t step = 0; step < grade.steps.size(); ++step) {
    const bool isNeeded = grade.steps[step] > 0;
    if (isNeeded) names.append(names.empty() ? "" : ",").append(ClassicSteps()[step]);
  }
  return names;
}

std::string CellName(int cell) {
  return base::Format("r{0}c{1}", RowOf(cell) + 1, ColumnOf(cell) + 1);
}

// Describes the effect of a step. It either enters a digit, such as "r4c5=7", or removes notes, such as
// "r1c2-4 r1c3-47".
std::string DescribeEffect(const game::SmartHintSolution& step, const game::HintBoard& board) {
  const bool isExplained = step.Type != game::HintSolution::free_cell;
  if (!isExplained) return "no technique applies";
  // Cell.y is the row and Cell.x the column, both from 0: y = 3 and x = 4 give cell 31, which is
  // written as r4c5.
  const bool entersDigit = step.CorrectedEdits.empty();
  if (entersDigit) return CellName(9 * step.Cell.y + step.Cell.x) + "=" + std::to_string(step.Num);
  std::string effect;
  for (const auto& [cell, remainingNotes] : step.CorrectedEdits) {
    // Bit d stands for digit d. If the board has the notes 2, 4 and 7, and 2 and 7 remain, only
    // bit 4 is left. This needs the board as it was before the step.
    const int removedNotes = board.notes[cell] & ~remainingNotes;
    if (!effect.empty()) effect += ' ';
    effect += CellName(cell) + "-";
    for (int digit = 1; digit <= 9; ++digit)
      if (removedNotes >> digit & 1) effect += std::to_string(digit);
  }
  return effect;
}

class PuzzleChecker {
 public:
  PuzzleChecker(std::ostream& results, Detail detail) : _results(results), _detail(detail) {}

  void CheckPuzzle(const Digits& givens, int lineNumber) {
    if (_detail == Detail::Count) {
      _results << game::CountSolutions(givens) << '\n';
      return;
    }
    Level level;
    // Also stores a solution in the level, which the grading below needs. It is only used if the
    // count is 1.
    const int solutionCount = game::CountSolutions(givens, MaxSolutions, &level.solution);
    for (int cell = 0; cell < 81; ++cell) level.isGiven[cell] = givens[cell] != 0;
    if (_detail == Detail::Steps)
      WriteSteps(level, solutionCount, lineNumber);
    else
      WriteSolutionAndGrade(level, solutionCount);
  }

 private:
  void WriteSolutionAndGrade(const Level& level, int solutionCount) {
    if (solutionCount != 1) {
      // The three tabs keep the columns for solution, difficulty and techniques, but leave them
      // empty. A 2 here means two or more.
      _results << solutionCount << "\t\t\t\n";
      return;
    }
    const Grade grade = _grader.GradeClassic(level);
    _results << "1\t";
    for (int digit : level.solution) _results << digit;
    _results << '\t' << NameOf(grade.difficulty) << '\t' << ListTechniques(grade) << '\n';
  }

  void WriteSteps(const Level& level, int solutionCount, int lineNumber) {
    if (solutionCount != 1) {
      _results << lineNumber << '\t' << (solutionCount > 0 ? "several solutions" : "no solution") << '\n';
      return;
    }
    // Only the callback matters here. It writes a line for each reported step, and the returned
    // grade is ignored.
    _grader.GradeClassic(level, [&](const game::SmartHintSolution& step, const game::HintBoard& board) {
      _results << lineNumber << '\t' << ToString(step.Type) << '\t' << DescribeEffect(step, board) << '\n';
    });
  }

  static constexpr int MaxSolutions = 2;  // no need to count any further
  std::ostream& _results;
  Detail _detail;
  Grader _grader;
};

}  // namespace

// The exit code is 1 if a line couldn't be parsed. Puzzles with no solution or several don't
// affect it.
int CheckPuzzles(std::istream& puzzles, std::ostream& results, Detail detail) {
  PuzzleChecker checker(results, detail);
  bool areAllValid = true;
  std::string line;
  for (int lineNumber = 1;; ++lineNumber) {
    // Write the results before waiting for more input, because another program may be waiting for them.
    const bool mustWaitForInput = puzzles.rdbuf()->in_avail() <= 0;
    if (mustWaitForInput) results.flush();
    if (!std::getline(puzzles, line)) break;
    // std::getline() only removes the line feed, so a Windows line ending would leave this
    // character behind the puzzle.
    if (line.ends_with('\r')) line.pop_back();
    if (const std::optional<Digits> givens = game::ParseDigits(line)) {
      checker.CheckPuzzle(*givens, lineNumber);
    } else {
      // A bad line gets its own error line, and the loop goes on with the next puzzle.
      areAllValid = false;
      results << "error\tline " << lineNumber << " is not a puzzle of 81 digits and dots\n";
    }
  }
  results.flush();
  return areAllValid ? 0 : 1;
}

}  // namespace make_levels
