/*
 * Checks stored levels and reports errors with their locations, going on to the next level after a
 * bad one. For each kind and difficulty, one file is read, its ids and fingerprints are compared
 * on the calling thread, and then worker threads run the slower checks on a sample of its levels.
 * The workers share the levels, an atomic counter and the error report, but each has its own
 * grader. Boards of special sizes follow at the end, and the number of errors decides the exit
 * code.
 */
#include <algorithm>
#include <atomic>
#include <map>
#include <mutex>
#include <ostream>
#include <thread>

#include "base/text.h"
#include "tools/make-levels/classic_maker.h"
#include "tools/make-levels/commands.h"
#include "tools/make-levels/fast_and_giant_levels.h"
#include "tools/make-levels/fingerprint.h"
#include "tools/make-levels/givens.h"
#include "tools/make-levels/grid.h"
#include "tools/make-levels/second_opinion.h"

namespace make_levels {
namespace {

using base::GameMode;

constexpr std::size_t MaxLevels = 65'535;  // ids are stored in two bytes

// Checks the cages or regions of a level. Returns an error message, or an empty string if they are valid.
std::string CheckAreas(GameMode mode, const Level& level) {
  std::map<char, std::vector<int>> digitsByArea;
  for (int cell = 0; cell < 81; ++cell) digitsByArea[level.areas[cell]].push_back(level.solution[cell]);
  for (auto& [area, digits] : digitsByArea) {
    const std::string name = std::string("area ") + area;
    std::ranges::sort(digits);
    // Equal digits are neighbors after sorting: 3, 7, 3 becomes 3, 3, 7.
    const bool repeatsDigit = std::ranges::adjacent_find(digits) != digits.end();
    if (repeatsDigit) return name + " repeats a digit";
    if (!IsConnected([&](int cell) { return level.areas[cell] == area; })) return name + " is not connected";
    if (mode == GameMode::Killer && digits.size() > 5) return name + " has more than five cells";
    // As the board has 81 cells, nine cells in each area also means that there are exactly nine
    // areas.
    if (mode == GameMode::Jigsaw && digits.size() != 9) return name + " does not have nine cells";
  }
  return {};
}

std::string CheckClassic(base::LevelDifficulty difficulty, const Level& level) {
  const GivensRange givens = GivensOfClassicLevel(difficulty);
  // Both limits are inclusive.
  if (level.CountGivens() < givens.min || level.CountGivens() > givens.max)
    return "too many or too few givens";
  if (!IsSymmetric(level)) return "the givens are not symmetric";
  if (HasBoxWithoutGivens(level)) return "a box has no given";
  return {};
}

std::string CheckKakuro(const Level& level) {
  for (int i = 0; i < 9; ++i) {
    // Cells are numbered row by row, so i = 2 looks at cell 2 in the first row and cell 18 in the
    // first column.
    const int cellInFirstRow = i, cellInFirstColumn = 9 * i;
    // A 0 in a kakuro solution marks a cell without a digit.
    if (level.solution[cellInFirstRow] != 0 || level.solution[cellInFirstColumn] != 0)
      return "a digit in the first row or column";
  }
  const std::vector<Sum> runs = CreateRules(GameMode::Kakuro, level).sums;
  const auto isSingleCell = [](const Sum& run) { return run.cells.size() < 2; };
  return std::ranges::any_of(runs, isSingleCell) ? "a run of a single cell" : "";
}

// Checks the rules that only apply to one variant.
std::string CheckVariant(GameMode mode, base::LevelDifficulty difficulty, const Level& level) {
  const bool mustHaveAreas = mode == GameMode::Killer || mode == GameMode::Jigsaw;
  const bool hasAreas = !level.areas.empty();
  // Works in both directions: a killer level without areas is rejected, and so is a classic level
  // with them.
  if (hasAreas != mustHaveAreas) return "areas are missing or not allowed";
  if (hasAreas) return CheckAreas(mode, level);
  if (mode == GameMode::Classic) return CheckClassic(difficulty, level);
  if (mode == GameMode::Kakuro) return CheckKakuro(level);
  // Greater/less and even/odd levels end up here, as they have no extra rules to check.
  return {};
}

std::string CheckSolution(GameMode mode, const Level& level) {
  Digits solution;
  // The count stops at 2, which is enough to tell a unique solution from several.
  const int solutionCount = CountSolutionsByExactCover(CreateRules(mode, level), &solution);
  if (solutionCount == 0) return "no solution";
  if (solutionCount > 1) return "several solutions";
  // `solution` is only compared when it is the single solution. With several, a different first
  // solution would not prove that the stored one is wrong.
  return solution == level.solution ? "" : "the stored solution is wrong";
}

std::string CheckGrade(GameMode mode, base::LevelDifficulty difficulty, const Level& level, Grader& grader) {
  const bool isClassic = mode == GameMode::Classic;
  // Levels of other modes pass without a grade, so their stored steps are not compared here.
  if (!isClassic && mode != GameMode::Killer) return {};
  const Grade grade = isClassic ? grader.GradeClassic(level) : grader.GradeKiller(level);
  if (grade.difficulty != difficulty) return "the level has another difficulty";
  if (isClassic && !MatchesDifficulty(level, grade, grader))
    return "the level is not typical of its difficulty";
  return grade.steps == level.steps ? "" : "the stored numbers of solving steps are wrong";
}

// These functions return an error message, or an empty string if the level is valid.
std::string CheckLevel(GameMode mode, base::LevelDifficulty difficulty, const Level& level, Grader& grader) {
  // Each check runs only if the previous ones found nothing, so a level gets at most one error
  // from here. The order matters, too: CheckSolution creates the rules of killer and jigsaw
  // levels, and by then their areas are known to be present.
  std::string error = CheckVariant(mode, difficulty, level);
  if (error.empty()) error = CheckSolution(mode, level);
  if (error.empty()) error = CheckGrade(mode, difficulty, level, grader);
  return error;
}

// Several threads can add errors at the same time.
class ErrorReport {
 public:
  explicit ErrorReport(std::ostream& output) : _output(output) {}
  void Add(std::string_view location, std::string_view error) {
    // Keeps each message on a line of its own, and the counter in step with the output.
    const std::lock_guard lock(_mutex);
    _output << location << ": " << error << '\n';
    ++_errorCount;
  }
  // Reads the counter without the lock, so call this only when no thread can still add errors.
  // VerifyLevels does so after the workers have been joined.
  int ErrorCount() const { return _errorCount; }

 private:
  // Not owned, so the stream must outlive the report.
  std::ostream& _output;
  std::mutex _mutex;
  int _errorCount = 0;
};

// Checks the levels whose board isn't 9 × 9, and returns how many levels there are. None are skipped, because
// there are only a few.
int VerifySpecialSizeLevels(const base::Path& folder, const LevelKind& kind, ErrorReport& report) {
  int levelCount = 0;
  for (const SpecialSize& size : SpecialSizes) {
    const std::string name = NameOf(kind, size.difficulty);
    const std::vector<SpecialSizeLevel> levels = ReadSpecialSizeLevels(folder, kind, size);
    levelCount += static_cast<int>(levels.size());
    if (std::ssize(levels) < size.levelCount) report.Add(name, "too few levels");
    for (int id = 1; const SpecialSizeLevel& level : levels) {
      // The count includes the level itself, so 1 means unique. All copies are reported, not just
      // the later ones, but only within the same size.
      const bool isDuplicate = std::ranges::count(levels, level) > 1;
      const std::string error =
          isDuplicate ? "the same puzzle as another level" : FindErrorInSpecialSizeLevel(size, level);
      if (!error.empty()) report.Add(base::Format("{0} {1}", name, id), error);
      // The reported id is the position in the list, beginning with 1.
      ++id;
    }
  }
  return levelCount;
}

// The levels of one file.
struct NamedLevels {
  std::string fileName;
  std::vector<Level> levels;

  std::string LocationOf(const Level& level) const { return base::Format("{0} {1}", fileName, level.id); }
};

// Checks that the ids are correct, and that no puzzle occurs twice. `knownPuzzles` maps the fingerprint of
// each puzzle to its location.
void CheckIdsAndDuplicates(const NamedLevels& file, std::map<std::uint64_t, std::string>& knownPuzzles,
                           ErrorReport& report) {
  // Counts positions rather than continuing from the last id, so one gap affects all later levels:
  // with the ids 1, 2, 4, 5, both 4 and 5 are reported.
  int expectedId = 1;
  for (const Level& level : file.levels) {
    const std::string location = file.LocationOf(level);
    if (level.id != expectedId) report.Add(location, "the ids must be 1, 2, 3 and so on");
    ++expectedId;
    // emplace doesn't replace an existing entry, so a third copy is also reported with the
    // location of the first. The map is kept from file to file, which reveals puzzles that occur
    // in two different files.
    const auto [knownPuzzle, isNew] = knownPuzzles.emplace(CalculateInvariantFingerprint(level), location);
    if (!isNew) report.Add(location, "the same puzzle as " + knownPuzzle->second);
  }
}

// Checks every nth level on several threads. `samplingInterval` is n.
void CheckLevelsInParallel(const NamedLevels& file, GameMode mode, base::LevelDifficulty difficulty,
                           int threadCount, int samplingInterval, ErrorReport& report) {
  // Counts the checks that were handed out, not the finished ones.
  std::atomic<std::size_t> startedChecks = 0;
  const auto checkRemainingLevels = [&] {
    // Each thread needs its own grader, because CheckLevel takes it as a mutable reference and
    // nothing locks it.
    Grader grader;
    for (;;) {
      // The atomic increment gives each thread a different number. With an interval of 10 and 25
      // levels, the numbers 0, 1 and 2 lead to the indices 0, 10 and 20, which are the 1st, 11th
      // and 21st level. Number 3 leads to 30 and ends the thread. The interval must be at least 1
      // for the index to advance.
      const std::size_t index = samplingInterval * startedChecks++;
      if (index >= file.levels.size()) return;
      const Level& level = file.levels[index];
      const std::string error = CheckLevel(mode, difficulty, level, grader);
      if (!error.empty()) report.Add(file.LocationOf(level), error);
    }
  };
  // Declared after the counter and the lambda, so it is destroyed before them. Otherwise, running
  // threads would use variables that no longer exist.
  std::vector<std::jthread> threads;  // their destructors wait until they have finished
  for (int i = 0; i < threadCount; ++i) threads.emplace_back(checkRemainingLevels);
}

}  // namespace

int VerifyLevels(const base::Path& folder, int threadCount, int samplingInterval, std::ostream& output,
                 std::span<const LevelKind> kinds) {
  ErrorReport report(output);
  // Lives outside the loops to find duplicates across all kinds and difficulties.
  std::map<std::uint64_t, std::string> knownPuzzles;
  int levelCount = 0;
  for (const LevelKind& kind : kinds)
    for (const NamedDifficulty& difficulty : Difficulties) {
      const NamedLevels file{.fileName = NameOf(kind, difficulty),
                             .levels = ReadCollection(folder, kind, difficulty).levels};
      // Includes the levels that sampling skips, so the total printed at the end is the number of
      // levels read, not of those fully checked.
      levelCount += static_cast<int>(file.levels.size());
      if (static_cast<int>(file.levels.size()) < kind.levelsPerFile)
        report.Add(file.fileName, "too few levels");
      if (file.levels.size() > MaxLevels) report.Add(file.fileName, "too many levels");
      // Looks at all levels regardless of the sampling interval, because a sample would miss most
      // duplicates.
      CheckIdsAndDuplicates(file, knownPuzzles, report);
      // Returns only when its threads have finished, so `file` stays valid for as long as they use
      // it.
      CheckLevelsInParallel(file, kind.mode, difficulty.value, threadCount, samplingInterval, report);
    }
  for (const LevelKind& kind : kinds)
    if (kind.hasSpecialSizes) levelCount += VerifySpecialSizeLevels(folder, kind, report);
  output << levelCount << " levels, " << report.ErrorCount() << " errors\n";
  return report.ErrorCount() > 0 ? 1 : 0;
}

}  // namespace make_levels
