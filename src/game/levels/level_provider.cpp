/*
 * Deals levels from one storage per game mode. The throwing functions wrap the optional ones and
 * turn an empty result into an exception. A request for a new level asks the storage for one that
 * isn't excluded, then records what was dealt, so the exclusion list is the state that links one
 * request to the next. If the wanted difficulty yields nothing, the other offered ones are tried
 * in turn.
 */
#include "game/levels/level_provider.h"

#include <stdexcept>

#include "base/text.h"
#include "core/services/project_context.h"
#include "game/levels/level_data_utils.h"
#include "game/levels/unlock_difficulty.h"

namespace game {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;

namespace {
// `levels` is asked only after a failure, to tell a mode without any difficulties from a mode that
// merely lacks this level.
LevelConfig Required(std::optional<LevelConfig> level, ILevelProvider& levels, GameMode mode,
                     const std::string& failure) {
  if (level) return *std::move(level);
  throw std::invalid_argument(levels.GetAvailableDifficulties(mode).empty() ? "Game mode not found"
                                                                            : failure);
}

std::string NoLevelOf(LevelDifficulty difficulty) {
  return base::Format("Level with difficulty \"{0}\" not found.", base::NameOf(difficulty));
}

// Returns the other available difficulties in the order in which to try them: first the easier ones, from
// hard to easy, then the harder ones, from easy to hard.
std::vector<LevelDifficulty> OtherDifficulties(LevelDifficulty difficulty,
                                               const std::set<LevelDifficulty>& offered) {
  const auto place = offered.find(difficulty);
  // A difficulty that isn't offered gets no replacement.
  if (place == offered.end()) return {};
  // A reverse iterator made from `place` points to the element before it, so the difficulty itself
  // is left out. With Easy, Medium, Hard and Expert on offer, Hard gives Medium, Easy, Expert. The
  // parentheses matter: braces would make a vector of two iterators.
  std::vector others(std::make_reverse_iterator(place), offered.rend());
  others.insert(others.end(), std::next(place), offered.end());
  return others;
}
}  // namespace

LevelConfig ILevelProvider::GetLevelData(GameMode mode, const LevelProperties& properties) {
  return Required(TryGetLevelData(mode, properties), *this, mode, "Level not found.");
}

LevelConfig ILevelProvider::GetLevelData(GameMode mode, LevelDifficulty difficulty,
                                         IExcludedLevelSaveManager& excluded, GameType gameType) {
  return Required(TryGetLevelData(mode, difficulty, excluded, gameType), *this, mode, NoLevelOf(difficulty));
}

LevelConfig ILevelProvider::GetLevelData(GameMode mode, LevelDifficulty difficulty, GameType gameType) {
  return Required(TryGetLevelData(mode, difficulty, gameType), *this, mode, NoLevelOf(difficulty));
}

ILevelStorage* Provider::Find(GameMode mode) const {
  const auto found = _levels.find(mode);
  return found == _levels.end() ? nullptr : found->second;
}

std::set<LevelDifficulty> Provider::GetAvailableDifficulties(GameMode mode) {
  const ILevelStorage* levels = Find(mode);
  auto difficulties = levels ? levels->GetAvailableDifficulties() : std::set<LevelDifficulty>{};
  // Every pack except Old takes this branch, including Undefined.
  if (_difficulties.GetLevelsPack() != LevelsPack::Old) {
    difficulties.erase(LevelDifficulty::Fast);
    difficulties.erase(LevelDifficulty::Giant);
    return difficulties;
  }
  difficulties.erase(LevelDifficulty::Extreme);
  difficulties.erase(LevelDifficulty::Legend);
  // Looked up at each call, so Evil appears in an old pack as soon as the controller exists and is
  // enabled.
  const auto* unlock = core::ProjectContext::GetInstance<IUnlockDifficultyController>();
  if (!unlock || !unlock->Enabled()) difficulties.erase(LevelDifficulty::Evil);
  return difficulties;
}

// A certain level is neither checked against the exclusions nor added to them, so it can be
// requested again and again.
std::optional<LevelConfig> Provider::TryGetLevelData(GameMode mode, const LevelProperties& properties) {
  ILevelStorage* levels = Find(mode);
  return levels ? levels->TryGetLevel(properties) : std::nullopt;
}

std::optional<LevelConfig> Provider::TryGetLevelData(GameMode mode, LevelDifficulty difficulty,
                                                     IExcludedLevelSaveManager& excluded, GameType gameType) {
  ILevelStorage* levels = Find(mode);
  if (!levels) return {};
  auto dealt =
      levels->TryGetLevelFilteredOrAny(difficulty, excluded.GetExcludedLevels(mode, difficulty, gameType));
  if (!dealt) return {};
  // The reset must come before the new level is added, or it would also forget that level, which
  // could then be dealt twice in a row. If all of 3 levels are excluded, the next deal empties the
  // list and leaves only the new level in it.
  if (dealt->AnyGot) excluded.ResetExcludedLevels(mode, difficulty, gameType);
  excluded.AddExcludedLevel(dealt->Config, gameType);
  // Moved only now, because AddExcludedLevel() still needs the configuration.
  return std::move(dealt->Config);
}

std::optional<LevelConfig> Provider::TryGetLevelData(GameMode mode, LevelDifficulty difficulty,
                                                     GameType gameType) {
  // The wanted difficulty is tried without asking whether it is offered; only the search for a
  // replacement depends on that.
  if (auto level = TryGetLevelData(mode, difficulty, _excluded, gameType)) return level;
  // Each attempt uses the exclusions of the difficulty being tried, so a replacement is remembered
  // under its own difficulty and not under the wanted one.
  for (const LevelDifficulty other : OtherDifficulties(difficulty, GetAvailableDifficulties(mode)))
    if (auto level = TryGetLevelData(mode, other, _excluded, gameType)) return level;
  return {};
}

int Provider::GetFirstLevelId(GameMode mode, LevelDifficulty difficulty) {
  const ILevelStorage* levels = Find(mode);
  return levels ? levels->GetFirstLevelId(difficulty) : -1;
}

}  // namespace game
