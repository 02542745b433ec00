#include <algorithm>
#include <ostream>
#include <unordered_set>

#include "tools/make-levels/classic_maker.h"
#include "tools/make-levels/commands.h"
#include "tools/make-levels/fingerprint.h"
#include "tools/make-levels/killer_maker.h"
#include "tools/make-levels/other_sizes.h"
#include "tools/make-levels/variant_makers.h"

namespace make_levels {
namespace {

using base::GameMode;

TryOne MakerOf(GameMode mode, base::LevelDifficulty difficulty) {
  return [=](base::Random& random, Grader& grader) {
    switch (mode) {
      case GameMode::Classic:
        return TryClassic(difficulty, random, grader);
      case GameMode::Killer:
        return TryKiller(difficulty, random, grader);
      case GameMode::Kakuro:
        return TryKakuro(difficulty, random);
      default:
        return TryWithGivens(mode, difficulty, random);
    }
  };
}

// Adds levels to a file with boards that aren't 9 × 9, until it has enough of them. Returns false if the file
// can't be written.
bool CompleteSized(const base::Path& folder, const LevelKind& shelf, const OtherSize& size,
                   const Batch& batch, std::ostream& report) {
  const std::string name = NameOf(shelf, size.difficulty);
  std::vector<SizedLevel> levels = ReadSized(folder, shelf, size);
  const std::size_t before = levels.size();
  for (std::uint64_t seed = SeedOf(name, batch.seed); std::ssize(levels) < size.levels; ++seed) {
    base::Random random(seed);
    const std::optional<SizedLevel> level = TrySized(size, random);
    if (level && std::ranges::find(levels, *level) == levels.end()) levels.push_back(*level);
  }
  if (levels.size() == before) return true;
  const bool isWritten = WriteSized(folder, shelf, size, levels);
  if (isWritten) report << name << ": " << levels.size() - before << " new levels\n";
  if (!isWritten) report << name << ": cannot be written\n";
  return isWritten;
}

}  // namespace

int Make(const base::Path& folder, const Batch& batch, std::ostream& report,
         std::span<const LevelKind> shelves) {
  std::unordered_set<std::uint64_t> known;
  std::vector<Collection> collections;
  for (const LevelKind& shelf : shelves)
    for (const NamedDifficulty& difficulty : Difficulties) {
      collections.push_back(ReadCollection(folder, shelf, difficulty));
      for (const Level& level : collections.back().levels) known.insert(Fingerprint(level));
    }

  auto collection = collections.begin();
  for (const LevelKind& shelf : shelves)
    for (const NamedDifficulty& difficulty : Difficulties) {
      std::vector<Level>& levels = (collection++)->levels;
      const std::string name = NameOf(shelf, difficulty);
      const int before = static_cast<int>(levels.size());
      if (before >= shelf.levels) continue;
      TryCandidates(name, batch, MakerOf(shelf.mode, difficulty.difficulty), [&](Level&& level) {
        if (!known.insert(Fingerprint(level)).second) return true;
        level.id = static_cast<int>(levels.size()) + 1;
        levels.push_back(std::move(level));
        return static_cast<int>(levels.size()) < shelf.levels;
      });
      if (!WriteCollection(folder, shelf, difficulty, collection[-1])) {
        report << name << ": cannot be written\n";
        return 1;
      }
      report << name << ": " << levels.size() - before << " new levels\n" << std::flush;
    }
  for (const LevelKind& shelf : shelves)
    for (const OtherSize& size : OtherSizes)
      if (shelf.hasOtherSizes && !CompleteSized(folder, shelf, size, batch, report)) return 1;
  return 0;
}

}  // namespace make_levels
