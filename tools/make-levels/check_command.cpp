#include <istream>
#include <ostream>
#include <string>

#include "base/text.h"
#include "tools/make-levels/commands.h"
#include "tools/make-levels/level_kinds.h"

namespace make_levels {
namespace {

std::string_view NameOf(base::LevelDifficulty difficulty) {
  for (const NamedDifficulty& named : Difficulties)
    if (named.difficulty == difficulty) return named.name;
  return "unexplained";  // the hints can't explain every step
}

std::string Techniques(const Grade& grade) {
  std::string names;
  for (std::size_t step = 0; step < grade.steps.size(); ++step)
    if (grade.steps[step]) names.append(names.empty() ? "" : ",").append(ClassicSteps()[step]);
  return names;
}

std::string CellName(int cell) {
  return base::Format("r{0}c{1}", cell / 9 + 1, cell % 9 + 1);
}

// Describes the effect of a step. It either enters a digit, such as "r4c5=7", or removes notes, such as
// "r1c2-4 r1c3-47".
std::string EffectOf(const game::SmartHintSolution& step, const game::HintBoard& board) {
  if (step.Type == game::HintSolution::free_cell) return "no technique applies";
  if (step.CorrectedEdits.empty())
    return CellName(9 * step.Cell.y + step.Cell.x) + "=" + std::to_string(step.Num);
  std::string effect;
  for (const auto& [cell, mask] : step.CorrectedEdits) {
    if (!effect.empty()) effect += ' ';
    effect += CellName(cell) + "-";
    for (int digit = 1; digit <= 9; ++digit)
      if (board.edits[cell] >> digit & ~mask >> digit & 1) effect += std::to_string(digit);
  }
  return effect;
}

class PuzzleChecker {
 public:
  PuzzleChecker(std::ostream& answers, Detail detail) : _answers(answers), _detail(detail) {}

  void CheckPuzzle(const Digits& givens, int line) {
    if (_detail == Detail::Count) {
      _answers << game::CountSolutions(givens) << '\n';
      return;
    }
    Level level;
    const int solutions = game::CountSolutions(givens, 2, &level.solution);
    for (int cell = 0; cell < 81; ++cell) level.isGiven[cell] = givens[cell] != 0;
    if (_detail == Detail::Steps)
      ListSteps(level, solutions, line);
    else
      Describe(level, solutions);
  }

 private:
  void Describe(const Level& level, int solutions) {
    if (solutions != 1) {
      _answers << solutions << "\t\t\t\n";
      return;
    }
    const Grade grade = _grader.GradeClassic(level);
    _answers << "1\t";
    for (int digit : level.solution) _answers << digit;
    _answers << '\t' << NameOf(grade.difficulty) << '\t' << Techniques(grade) << '\n';
  }

  void ListSteps(const Level& level, int solutions, int line) {
    if (solutions != 1) {
      _answers << line << '\t' << (solutions ? "several solutions" : "no solution") << '\n';
      return;
    }
    _grader.GradeClassic(level, [&](const game::SmartHintSolution& step, const game::HintBoard& board) {
      _answers << line << '\t' << ToString(step.Type) << '\t' << EffectOf(step, board) << '\n';
    });
  }

  std::ostream& _answers;
  Detail _detail;
  Grader _grader;
};

}  // namespace

int Check(std::istream& puzzles, std::ostream& answers, Detail detail) {
  PuzzleChecker judge(answers, detail);
  bool allRead = true;
  std::string text;
  for (int line = 1;; ++line) {
    // Write the results before waiting for more input, because another program may need them to continue.
    if (puzzles.rdbuf()->in_avail() <= 0) answers.flush();
    if (!std::getline(puzzles, text)) break;
    if (text.ends_with('\r')) text.pop_back();
    if (const std::optional<Digits> givens = game::ParseDigits(text)) {
      judge.CheckPuzzle(*givens, line);
      continue;
    }
    allRead = false;
    answers << "error\tline " << line << " is not a puzzle of 81 digits and dots\n";
  }
  answers.flush();
  return allRead ? 0 : 1;
}

}  // namespace make_levels
