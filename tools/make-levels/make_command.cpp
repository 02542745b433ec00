#include <algorithm>
#include <ostream>
#include <unordered_set>

#include "tools/make-levels/classic_maker.h"
#include "tools/make-levels/commands.h"
#include "tools/make-levels/fast_and_giant_levels.h"
#include "tools/make-levels/fingerprint.h"
#include "tools/make-levels/killer_maker.h"
#include "tools/make-levels/variant_makers.h"

namespace make_levels {
namespace {

using base::GameMode;

LevelMaker ChooseLevelMaker(GameMode mode, base::LevelDifficulty difficulty) {
  return [=](base::Random& random, Grader& grader) {
    switch (mode) {
      case GameMode::Classic:
        return TryCreateClassicLevel(difficulty, random, grader);
      case GameMode::Killer:
        return TryCreateKillerLevel(difficulty, random, grader);
      case GameMode::Kakuro:
        return TryCreateKakuroLevel(difficulty, random);
      default:
        return TryCreateLevelWithGivens(mode, difficulty, random);
    }
  };
}

// Adds Fast (6 × 6) or Giant (16 × 16) levels to their file until it has enough of them. Returns false if the
// file can't be written.
bool CompleteSpecialSizeFile(const base::Path& folder, const LevelKind& kind, const SpecialSize& size,
                             const SearchOptions& options, std::ostream& report) {
  const std::string name = NameOf(kind, size.difficulty);
  std::vector<SpecialSizeLevel> levels = ReadSpecialSizeLevels(folder, kind, size);
  const std::size_t oldLevelCount = levels.size();
  std::uint64_t seed = FirstCandidateSeed(name, options.seed);
  for (; std::ssize(levels) < size.levelCount; ++seed) {
    base::Random random(seed);
    const std::optional<SpecialSizeLevel> level = TryCreateSpecialSizeLevel(size, random);
    if (level && std::ranges::find(levels, *level) == levels.end()) levels.push_back(*level);
  }
  if (levels.size() == oldLevelCount) return true;
  const bool isWritten = WriteSpecialSizeLevels(folder, kind, size, levels);
  if (isWritten)
    report << name << ": " << levels.size() - oldLevelCount << " new levels\n";
  else
    report << name << ": cannot be written\n";
  return isWritten;
}

// The fingerprints of all existing levels, which prevent duplicates.
using Fingerprints = std::unordered_set<std::uint64_t>;

Fingerprints ReadFingerprints(const base::Path& folder, std::span<const LevelKind> kinds) {
  Fingerprints fingerprints;
  for (const LevelKind& kind : kinds)
    for (const NamedDifficulty& difficulty : Difficulties)
      for (const Level& level : ReadCollection(folder, kind, difficulty).levels)
        fingerprints.insert(CalculateInvariantFingerprint(level));
  return fingerprints;
}

// Adds levels to a file until it has enough of them. Returns false if the file can't be written.
bool CompleteCollection(const base::Path& folder, const LevelKind& kind, const NamedDifficulty& difficulty,
                        const SearchOptions& options, Fingerprints& fingerprints, std::ostream& report) {
  const std::string name = NameOf(kind, difficulty);
  Collection collection = ReadCollection(folder, kind, difficulty);
  std::vector<Level>& levels = collection.levels;
  const int oldLevelCount = static_cast<int>(levels.size());
  if (oldLevelCount >= kind.levelsPerFile) return true;
  const auto addLevel = [&](Level&& level) {
    const bool isNew = fingerprints.insert(CalculateInvariantFingerprint(level)).second;
    if (isNew) {
      level.id = static_cast<int>(levels.size()) + 1;
      levels.push_back(std::move(level));
    }
    const bool needsMoreLevels = static_cast<int>(levels.size()) < kind.levelsPerFile;
    return needsMoreLevels;
  };
  SearchLevels(name, options, ChooseLevelMaker(kind.mode, difficulty.value), addLevel);
  if (!WriteCollection(folder, kind, difficulty, collection)) {
    report << name << ": cannot be written\n";
    return false;
  }
  report << name << ": " << levels.size() - oldLevelCount << " new levels\n" << std::flush;
  return true;
}

}  // namespace

int MakeLevels(const base::Path& folder, const SearchOptions& options, std::ostream& report,
               std::span<const LevelKind> kinds) {
  Fingerprints fingerprints = ReadFingerprints(folder, kinds);
  for (const LevelKind& kind : kinds)
    for (const NamedDifficulty& difficulty : Difficulties)
      if (!CompleteCollection(folder, kind, difficulty, options, fingerprints, report)) return 1;
  for (const LevelKind& kind : kinds) {
    if (!kind.hasSpecialSizes) continue;
    for (const SpecialSize& size : SpecialSizes)
      if (!CompleteSpecialSizeFile(folder, kind, size, options, report)) return 1;
  }
  return 0;
}

}  // namespace make_levels
