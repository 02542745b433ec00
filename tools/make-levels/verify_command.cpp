#include <algorithm>
#include <atomic>
#include <map>
#include <mutex>
#include <ostream>
#include <thread>

#include "base/text.h"
#include "tools/make-levels/classic_maker.h"
#include "tools/make-levels/commands.h"
#include "tools/make-levels/fingerprint.h"
#include "tools/make-levels/givens.h"
#include "tools/make-levels/grid.h"
#include "tools/make-levels/other_sizes.h"
#include "tools/make-levels/second_opinion.h"

namespace make_levels {
namespace {

using base::GameMode;

constexpr std::size_t MaxLevels = 65'535;  // ids are stored in two bytes

// Checks the cages or regions of a level. Returns an error message, or an empty string if they are valid.
std::string CheckAreas(GameMode mode, const Level& level) {
  std::map<char, std::vector<int>> digits;
  for (int cell = 0; cell < 81; ++cell) digits[level.areas[cell]].push_back(level.solution[cell]);
  for (auto& [area, inside] : digits) {
    const std::string name = std::string("area ") + area;
    std::ranges::sort(inside);
    if (std::ranges::adjacent_find(inside) != inside.end()) return name + " repeats a digit";
    if (!IsInOnePiece([&](int cell) { return level.areas[cell] == area; })) return name + " is not connected";
    if (mode == GameMode::Killer && inside.size() > 5) return name + " has more than five cells";
    if (mode == GameMode::Jigsaw && inside.size() != 9) return name + " does not have nine cells";
  }
  return {};
}

std::string CheckClassic(base::LevelDifficulty difficulty, const Level& level) {
  const auto [fewest, most] = ClassicGivens(difficulty);
  if (level.CountGivens() < fewest || level.CountGivens() > most) return "too many or too few givens";
  if (!IsSymmetric(level)) return "the givens are not symmetric";
  if (HasEmptyBox(level)) return "a box has no given";
  return {};
}

std::string CheckKakuro(const Level& level) {
  for (int i = 0; i < 9; ++i)
    if (level.solution[i] || level.solution[9 * i]) return "a digit in the first row or column";
  const std::vector<Sum> runs = RulesOf(GameMode::Kakuro, level).sums;
  const bool hasShort = std::ranges::any_of(runs, [](const Sum& run) { return run.cells.size() < 2; });
  return hasShort ? "a run of a single cell" : "";
}

std::string CheckLevel(const LevelKind& shelf, base::LevelDifficulty difficulty, const Level& level,
                       Grader& grader) {
  const bool hasAreas = shelf.mode == GameMode::Killer || shelf.mode == GameMode::Jigsaw;
  if (hasAreas == level.areas.empty()) return "areas are missing or not allowed";
  std::string fault;
  if (hasAreas) fault = CheckAreas(shelf.mode, level);
  if (shelf.mode == GameMode::Classic) fault = CheckClassic(difficulty, level);
  if (shelf.mode == GameMode::Kakuro) fault = CheckKakuro(level);
  if (!fault.empty()) return fault;

  Digits solution;
  const int solutions = CountByCover(RulesOf(shelf.mode, level), &solution);
  if (solutions != 1) return solutions ? "several solutions" : "no solution";
  if (solution != level.solution) return "the stored solution is wrong";

  if (shelf.mode != GameMode::Classic && shelf.mode != GameMode::Killer) return {};
  const Grade grade =
      shelf.mode == GameMode::Classic ? grader.GradeClassic(level) : grader.GradeKiller(level);
  if (grade.difficulty != difficulty) return "the level has another difficulty";
  if (shelf.mode == GameMode::Classic && !MatchesDifficulty(level, grade, grader))
    return "the level is not typical of its difficulty";
  return grade.steps == level.steps ? "" : "the stored numbers of solving steps are wrong";
}

class Report {
 public:
  explicit Report(std::ostream& text) : _text(text) {}
  void Add(std::string_view place, std::string_view fault) {
    const std::lock_guard lock(_mutex);
    _text << place << ": " << fault << '\n';
    ++_faults;
  }
  int Faults() const { return _faults; }

 private:
  std::ostream& _text;
  std::mutex _mutex;
  int _faults = 0;
};

// Checks the levels whose board isn't 9 × 9, and returns their number. Never skips any of them, because there
// are only a few and they are solved quickly.
int VerifyOtherSizes(const base::Path& folder, const LevelKind& shelf, Report& report) {
  int total = 0;
  for (const OtherSize& size : OtherSizes) {
    const std::string name = NameOf(shelf, size.difficulty);
    const std::vector<SizedLevel> levels = ReadSized(folder, shelf, size);
    total += static_cast<int>(levels.size());
    if (std::ssize(levels) < size.levels) report.Add(name, "too few levels");
    for (int id = 1; const SizedLevel& level : levels) {
      const bool hasTwin = std::ranges::count(levels, level) > 1;
      const std::string fault = hasTwin ? "the same puzzle as another level" : FaultInSized(size, level);
      if (!fault.empty()) report.Add(base::Format("{0} {1}", name, id), fault);
      ++id;
    }
  }
  return total;
}

}  // namespace

int Verify(const base::Path& folder, int threads, int every, std::ostream& text,
           std::span<const LevelKind> shelves) {
  Report report(text);
  std::map<std::uint64_t, std::string> known;
  int total = 0;
  for (const LevelKind& shelf : shelves)
    for (const NamedDifficulty& difficulty : Difficulties) {
      const std::string name = NameOf(shelf, difficulty);
      const std::vector<Level> levels = ReadCollection(folder, shelf, difficulty).levels;
      const auto placeOf = [&](const Level& level) { return base::Format("{0} {1}", name, level.id); };
      total += static_cast<int>(levels.size());
      if (static_cast<int>(levels.size()) < shelf.levels) report.Add(name, "too few levels");
      if (levels.size() > MaxLevels) report.Add(name, "too many levels");

      for (int id = 1; const Level& level : levels) {
        if (level.id != id++) report.Add(placeOf(level), "the ids must be 1, 2, 3 and so on");
        const auto [twin, isNew] = known.emplace(Fingerprint(level), placeOf(level));
        if (!isNew) report.Add(placeOf(level), "the same puzzle as " + twin->second);
      }

      std::atomic<std::size_t> next = 0;
      std::vector<std::jthread> workers;
      for (int i = 0; i < threads; ++i)
        workers.emplace_back([&] {
          Grader grader;
          for (std::size_t at; (at = every * next++) < levels.size();) {
            const std::string fault = CheckLevel(shelf, difficulty.difficulty, levels[at], grader);
            if (!fault.empty()) report.Add(placeOf(levels[at]), fault);
          }
        });
    }
  for (const LevelKind& shelf : shelves)
    if (shelf.hasOtherSizes) total += VerifyOtherSizes(folder, shelf, report);
  text << total << " levels, " << report.Faults() << " errors\n";
  return report.Faults() ? 1 : 0;
}

}  // namespace make_levels
