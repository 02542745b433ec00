#include "features/croco/rules/crossing.h"

#include <algorithm>
#include <cmath>

#include "base/geometry.h"
#include "features/croco/terms.h"

namespace croco {

namespace {
std::uint32_t SubtractToZero(std::uint32_t count, std::uint32_t by) {
  return count - std::min(count, by);
}

template <class List>
auto TakeRandom(List& list, base::Random& random) {
  const auto place = list.begin() + random.Range(0, static_cast<int>(list.size()));
  const auto drawn = *place;
  list.erase(place);
  return drawn;
}

void BeginStep(CrocoQuestEventData& data, base::Random& random) {
  const CrocoQuestEventGameplayData& rules = data.GameplayData;
  const float part = random.Range(static_cast<float>(rules.EnemiesEliminationPercentFrom),
                                  static_cast<float>(rules.EnemiesEliminationPercentTo)) *
                     0.01f;
  const std::uint32_t bots = SubtractToZero(data.ProgressActual.PlayersAliveCount, 1);
  const std::uint32_t allBots = SubtractToZero(rules.PlayersTotal, 1);
  const std::uint32_t failed = CalculateEnemiesEliminationCount(part, bots);
  const std::uint32_t falling = CalculateEnemiesMarksCount(bots, allBots) -
                                CalculateEnemiesMarksCount(SubtractToZero(bots, failed), allBots);

  CrocoQuestEventCurrentProgressData& step = data.ProgressDiff;
  step = {.PlayersFailedCount = failed, .HasProgressToShowOnScreen = true, .HasProgressToApply = true};
  std::vector<std::uint32_t> standing;
  for (const auto& [figure, name] : data.ProgressActual.EnemiesAlive) standing.push_back(figure);
  while (step.EnemiesFailed.size() < falling && !standing.empty())
    step.EnemiesFailed.push_back(TakeRandom(standing, random));
}
}  // namespace

// --- bots

std::vector<std::string> GenerateNames(std::uint32_t count, base::Random& random) {
  std::string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
  std::vector<std::string> names;
  while (names.size() < count && !letters.empty()) names.emplace_back(1, TakeRandom(letters, random));
  return names;
}

Enemies CreateEnemies(std::uint32_t count, base::Random& random) {
  Enemies enemies;
  for (std::uint32_t figure = 1; std::string & name : GenerateNames(count, random))
    enemies[figure++] = std::move(name);
  return enemies;
}

std::uint32_t CalculateEnemiesEliminationCount(float part, std::uint32_t enemiesAliveCount) {
  return static_cast<std::uint32_t>(base::RoundToInt64(static_cast<float>(enemiesAliveCount) * part));
}

std::uint32_t CalculateEnemiesMarksCount(std::uint32_t enemies, std::uint32_t totalEnemies) {
  if (enemies == 0) return 0;
  if (enemies >= totalEnemies) return EnemiesVisualsCount;
  const float tenths = static_cast<float>(enemies) / static_cast<float>(totalEnemies) * EnemiesVisualsCount;
  return std::min(EnemiesVisualsCount, static_cast<std::uint32_t>(tenths) + 1);
}

// --- one try

void FillInitialProgress(CrocoQuestEventData& data, const CrocoQuestEventBalanceData& balance,
                         const CrocoQuestEventSequenceData& sequence, base::Random& random) {
  const CrocoQuestEventBalanceMeta& meta = balance.Meta.value();
  data.Rewards = balance.Rewards;
  data.GameplayData = {
      .EnemiesEliminationPercentFrom = meta.BotsEliminationPercentFrom,
      .EnemiesEliminationPercentTo = meta.BotsEliminationPercentTo,
      .NextTryDelay = meta.NextTryDelay,
      .PlayersTotal = meta.BotsCount + 1,
      .LevelsTotal = meta.UseSequence ? static_cast<std::uint32_t>(sequence.Levels.size()) : meta.LevelsCount,
      .UseSequence = meta.UseSequence,
      .Sequence = sequence.Levels};
  ResetProgress(data, random);
}

void FinishLevel(CrocoQuestEventData& data, base::Random& random) {
  if (data.ProgressActual.LevelsFinished >= data.GameplayData.LevelsTotal) return;
  BeginStep(data, random);
  data.ProgressDiff.LevelsFinished = 1;
  data.ProgressDiff.HasProgressToShowOnWidget = true;
}

void LoseLevel(CrocoQuestEventData& data, base::Random& random) {
  BeginStep(data, random);
  ++data.ProgressDiff.PlayersFailedCount;
  data.ProgressDiff.IsPlayerFailed = true;
  data.ProgressDiff.IsLockedForUpdate = true;
}

void ApplyCurrentProgress(CrocoQuestEventData& data) {
  CrocoQuestEventCurrentProgressData& step = data.ProgressDiff;
  CrocoQuestEventTotalProgressData& actual = data.ProgressActual;
  data.ProgressPrevious = actual;
  actual.PlayersAliveCount = SubtractToZero(actual.PlayersAliveCount, step.PlayersFailedCount);
  for (const std::uint32_t figure : step.EnemiesFailed) actual.EnemiesAlive.erase(figure);
  actual.LevelsFinished =
      std::min(actual.LevelsFinished + step.LevelsFinished, data.GameplayData.LevelsTotal);
  step.HasProgressToApply = false;
}

void ResetProgress(CrocoQuestEventData& data, base::Random& random) {
  data.ProgressActual = {data.GameplayData.PlayersTotal, CreateEnemies(EnemiesVisualsCount, random)};
  data.ProgressPrevious = data.ProgressActual;
  data.ProgressDiff = {};
  ++data.GameplayData.AttemptNumber;
}

bool IsComplete(const CrocoQuestEventData& data) {
  const std::uint32_t levels = data.GameplayData.LevelsTotal;
  return !data.ProgressDiff.IsPlayerFailed && levels > 0 && data.ProgressActual.LevelsFinished >= levels;
}

std::uint32_t GetEnemiesAliveCount(const CrocoQuestEventData& data) {
  return SubtractToZero(data.ProgressActual.PlayersAliveCount, data.ProgressDiff.IsPlayerFailed ? 0 : 1);
}

std::uint32_t GetRealFailedEnemiesCount(const CrocoQuestEventData& data) {
  return SubtractToZero(data.ProgressDiff.PlayersFailedCount, data.ProgressDiff.IsPlayerFailed ? 1 : 0);
}

// --- rewards

std::uint32_t SplitRewardAmount(std::uint32_t rewardAmount, std::uint32_t playersCount) {
  if (rewardAmount == 0 || playersCount == 0) return 0;
  const double share = static_cast<float>(rewardAmount) / static_cast<float>(playersCount);
  return static_cast<std::uint32_t>(std::clamp<double>(std::round(share), 1, rewardAmount));
}

Rewards CalculateRewardsForPlayer(const std::function<bool(events::EventsRewardType)>& canBeShown,
                                  const Rewards& originRewards, std::uint32_t playersCount) {
  Rewards shares;
  for (const auto& [type, amount] : originRewards)
    if (const std::uint32_t share = SplitRewardAmount(amount, playersCount); share > 0 && canBeShown(type))
      shares.push_back({type, share});
  return shares;
}

}  // namespace croco
