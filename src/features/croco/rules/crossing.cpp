#include "features/croco/rules/crossing.h"

#include <algorithm>
#include <cmath>

#include "base/geometry.h"
#include "features/croco/terms.h"

namespace croco {

namespace {
std::uint32_t SubtractDownToZero(std::uint32_t count, std::uint32_t amount) {
  return count - std::min(count, amount);
}

template <class List>
auto RemoveRandomItem(List& items, base::Random& random) {
  const auto position = items.begin() + random.Range(0, static_cast<int>(items.size()));
  const auto item = *position;
  items.erase(position);
  return item;
}

void StartProgressDiff(CrocoQuestEventData& data, base::Random& random) {
  const CrocoQuestEventGameplayData& rules = data.GameplayData;
  const float eliminatedFraction = random.Range(static_cast<float>(rules.EnemiesEliminationPercentFrom),
                                                static_cast<float>(rules.EnemiesEliminationPercentTo)) *
                                   0.01f;
  const std::uint32_t remainingBots = SubtractDownToZero(data.ProgressActual.PlayersAliveCount, 1);
  const std::uint32_t totalBots = SubtractDownToZero(rules.PlayersTotal, 1);
  const std::uint32_t eliminatedBots = CalculateEnemiesEliminationCount(eliminatedFraction, remainingBots);
  const std::uint32_t eliminatedFigures =
      CalculateEnemiesMarksCount(remainingBots, totalBots) -
      CalculateEnemiesMarksCount(SubtractDownToZero(remainingBots, eliminatedBots), totalBots);

  CrocoQuestEventCurrentProgressData& diff = data.ProgressDiff;
  diff = {
      .PlayersFailedCount = eliminatedBots, .HasProgressToShowOnScreen = true, .HasProgressToApply = true};
  std::vector<std::uint32_t> remainingFigures;
  for (const auto& [figure, name] : data.ProgressActual.EnemiesAlive) remainingFigures.push_back(figure);
  while (diff.EnemiesFailed.size() < eliminatedFigures && !remainingFigures.empty())
    diff.EnemiesFailed.push_back(RemoveRandomItem(remainingFigures, random));
}
}  // namespace

// --- bots

std::vector<std::string> GenerateNames(std::uint32_t count, base::Random& random) {
  std::string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
  std::vector<std::string> names;
  while (names.size() < count && !letters.empty()) names.emplace_back(1, RemoveRandomItem(letters, random));
  return names;
}

Enemies CreateEnemies(std::uint32_t count, base::Random& random) {
  Enemies enemies;
  for (std::uint32_t figure = 1; std::string & name : GenerateNames(count, random))
    enemies[figure++] = std::move(name);
  return enemies;
}

std::uint32_t CalculateEnemiesEliminationCount(float fraction, std::uint32_t enemiesAliveCount) {
  return static_cast<std::uint32_t>(base::RoundToInt64(static_cast<float>(enemiesAliveCount) * fraction));
}

std::uint32_t CalculateEnemiesMarksCount(std::uint32_t enemies, std::uint32_t totalEnemies) {
  if (enemies == 0) return 0;
  if (enemies >= totalEnemies) return EnemiesVisualsCount;
  const float figures = static_cast<float>(enemies) / static_cast<float>(totalEnemies) * EnemiesVisualsCount;
  return std::min(EnemiesVisualsCount, static_cast<std::uint32_t>(figures) + 1);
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
  StartProgressDiff(data, random);
  data.ProgressDiff.LevelsFinished = 1;
  data.ProgressDiff.HasProgressToShowOnWidget = true;
}

void LoseLevel(CrocoQuestEventData& data, base::Random& random) {
  StartProgressDiff(data, random);
  ++data.ProgressDiff.PlayersFailedCount;
  data.ProgressDiff.IsPlayerFailed = true;
  data.ProgressDiff.IsLockedForUpdate = true;
}

void ApplyCurrentProgress(CrocoQuestEventData& data) {
  CrocoQuestEventCurrentProgressData& diff = data.ProgressDiff;
  CrocoQuestEventTotalProgressData& actual = data.ProgressActual;
  data.ProgressPrevious = actual;
  actual.PlayersAliveCount = SubtractDownToZero(actual.PlayersAliveCount, diff.PlayersFailedCount);
  for (const std::uint32_t figure : diff.EnemiesFailed) actual.EnemiesAlive.erase(figure);
  actual.LevelsFinished =
      std::min(actual.LevelsFinished + diff.LevelsFinished, data.GameplayData.LevelsTotal);
  diff.HasProgressToApply = false;
}

void ResetProgress(CrocoQuestEventData& data, base::Random& random) {
  data.ProgressActual = {data.GameplayData.PlayersTotal, CreateEnemies(EnemiesVisualsCount, random)};
  data.ProgressPrevious = data.ProgressActual;
  data.ProgressDiff = {};
  ++data.GameplayData.AttemptNumber;
}

bool IsComplete(const CrocoQuestEventData& data) {
  const std::uint32_t levelsTotal = data.GameplayData.LevelsTotal;
  return !data.ProgressDiff.IsPlayerFailed && levelsTotal > 0 &&
         data.ProgressActual.LevelsFinished >= levelsTotal;
}

std::uint32_t GetEnemiesAliveCount(const CrocoQuestEventData& data) {
  return SubtractDownToZero(data.ProgressActual.PlayersAliveCount, data.ProgressDiff.IsPlayerFailed ? 0 : 1);
}

std::uint32_t GetRealFailedEnemiesCount(const CrocoQuestEventData& data) {
  return SubtractDownToZero(data.ProgressDiff.PlayersFailedCount, data.ProgressDiff.IsPlayerFailed ? 1 : 0);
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
