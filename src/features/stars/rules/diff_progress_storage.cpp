#include "features/stars/rules/diff_progress_storage.h"

#include <algorithm>

#include "base/collections.h"

namespace stars {

using base::LevelDifficulty;

namespace {
std::int16_t ToKey(LevelDifficulty difficulty) {
  return static_cast<std::int16_t>(difficulty);
}
}  // namespace

int GetGoal(DiffProgressType type, int level) {
  // The goals of the first progress level and of all later ones, indexed by DiffProgressType.
  constexpr std::pair<int, int> Goals[] = {{0, 0}, {10, 15}, {10, 15}, {3, 5}};
  const auto [firstGoal, laterGoal] = Goals[static_cast<std::size_t>(type)];
  return level <= 1 ? firstGoal : laterGoal;
}

int CalculateStars(int seconds, int limitInMinutes, int allMistakes) {
  const bool isWithinTimeLimit = seconds <= std::int64_t{limitInMinutes} * 60;
  const bool hasNoMistakes = allMistakes <= 0;
  return 1 + (isWithinTimeLimit ? 1 : 0) + (hasNoMistakes ? 1 : 0);
}

LevelDifficulty DiffProgressStorage::ActiveDifficulty() const {
  return static_cast<LevelDifficulty>(_file.Get().ActiveDifficulty);
}

LevelAndProgress DiffProgressStorage::GetLevelAndProgress(LevelDifficulty difficulty) const {
  return ReadProgress(_file.Get(), difficulty);
}

LevelAndProgress DiffProgressStorage::ReadProgress(const DiffProgressData& data,
                                                   LevelDifficulty difficulty) const {
  const int level = std::max(base::GetSafely(data.DiffLevels, ToKey(difficulty)), 1);
  return {level, base::GetSafely(data.Progress, ToKey(difficulty)), GetGoal(_type, level)};
}

void DiffProgressStorage::StartLevel(int id, LevelDifficulty difficulty, bool hasSavedGame) {
  _file.Change([&](DiffProgressData& data) {
    const LevelData& previousLevel = data.LastStartedLevel;
    const bool isPreviousLevelUnfinished =
        previousLevel.Id != 0 && previousLevel.Difficulty != ToKey(LevelDifficulty::Undefined);
    const bool isPreviousLevelAbandoned = isPreviousLevelUnfinished && !hasSavedGame;
    if (isPreviousLevelAbandoned) data.Streak = 0;
    data.LastStartedLevel = {id, ToKey(difficulty)};
    data.ActiveDifficulty = ToKey(difficulty);
  });
}

void DiffProgressStorage::AddSolvedLevel(int id, LevelDifficulty difficulty, int stars) {
  const int points = HasStars() ? stars : 1;
  _file.Change([&](DiffProgressData& data) {
    const LevelStars& lastSolved = data.LastResolvedLevel;
    const bool isRepeated = lastSolved.Id == id && lastSolved.Difficulty == ToKey(difficulty);
    const int alreadyCountedPoints = isRepeated ? lastSolved.Stars : 0;
    data.LastStartedLevel = {};
    if (HasStars() && !isRepeated) ++data.Streak;
    if (points <= alreadyCountedPoints) return;
    data.LastResolvedLevel = {{id, ToKey(difficulty)}, static_cast<std::uint8_t>(points)};
    AddProgress(data, difficulty, points - alreadyCountedPoints);
  });
}

void DiffProgressStorage::AddProgress(DiffProgressData& data, LevelDifficulty difficulty,
                                      int addedPoints) const {
  const auto [level, progress, goal] = ReadProgress(data, difficulty);
  const int sum = progress + addedPoints;
  data.Progress[ToKey(difficulty)] = sum < goal ? sum : sum - goal;
  if (sum >= goal) data.DiffLevels[ToKey(difficulty)] = level + 1;
}

void DiffProgressStorage::SetStreak(int streak) {
  _file.Change([&](DiffProgressData& data) { data.Streak = streak; });
}

}  // namespace stars
