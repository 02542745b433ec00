/*
 * Holds the rules of the crossing as functions that change only the quest data passed to them.
 * FinishLevel() and LoseLevel() draw the bots that drop out and describe the change in
 * ProgressDiff; ApplyCurrentProgress() then moves it into ProgressActual. FillInitialProgress()
 * sets the rules and ResetProgress() starts each try. Player counts include the user, while bot
 * counts don't. The figures on screen are a smaller sample of the bots and are tracked separately.
 */
#include "features/croco/rules/crossing.h"

#include <algorithm>
#include <cmath>

#include "base/geometry.h"
#include "features/croco/terms.h"

namespace croco {

namespace {
// The counts are unsigned, so 3 - 5 would wrap around. This returns 0 instead.
std::uint32_t SubtractDownToZero(std::uint32_t count, std::uint32_t amount) {
  return count - std::min(count, amount);
}

// The list must not be empty, or there would be no item to read. Both callers check this before
// each call.
template <class List>
auto RemoveRandomItem(List& items, base::Random& random) {
  const auto position = items.begin() + random.Range(0, static_cast<int>(items.size()));
  const auto item = *position;
  items.erase(position);
  return item;
}

// Returns how many figures disappear from the screen when bots drop out. Each figure represents several bots.
std::uint32_t CountLostFigures(std::uint32_t botsBefore, std::uint32_t botsAfter, std::uint32_t totalBots) {
  // botsAfter must not exceed botsBefore, or the unsigned difference would wrap around.
  return CalculateEnemiesMarksCount(botsBefore, totalBots) - CalculateEnemiesMarksCount(botsAfter, totalBots);
}

// Removing each chosen figure from the candidates prevents duplicates. If count is larger than the
// list, all figures are returned.
std::vector<std::uint32_t> ChooseRandomFigures(const Enemies& figures, std::uint32_t count,
                                               base::Random& random) {
  std::vector<std::uint32_t> candidates, chosenFigures;
  for (const auto& [figure, name] : figures) candidates.push_back(figure);
  while (chosenFigures.size() < count && !candidates.empty())
    chosenFigures.push_back(RemoveRandomItem(candidates, random));
  return chosenFigures;
}

// All players except the user are bots.
std::uint32_t CountBots(std::uint32_t playersCount) {
  return SubtractDownToZero(playersCount, 1);
}

std::uint32_t ChooseEliminatedBotsCount(const CrocoQuestEventGameplayData& rules, std::uint32_t remainingBots,
                                        base::Random& random) {
  const float percent = random.Range(static_cast<float>(rules.EnemiesEliminationPercentFrom),
                                     static_cast<float>(rules.EnemiesEliminationPercentTo));
  // Converts the percentage to a fraction: 25 percent of 40 remaining bots eliminates 10. The
  // percentage applies to the bots still alive, not to the original number.
  return CalculateEnemiesEliminationCount(percent * 0.01f, remainingBots);
}

// Chooses the bots that drop out, and stores them in ProgressDiff.
void PrepareBotElimination(CrocoQuestEventData& quest, base::Random& random) {
  const std::uint32_t totalBots = CountBots(quest.GameplayData.PlayersTotal);
  const std::uint32_t botsBefore = CountBots(quest.ProgressActual.PlayersAliveCount);
  const std::uint32_t eliminatedBots = ChooseEliminatedBotsCount(quest.GameplayData, botsBefore, random);
  const std::uint32_t botsAfter = SubtractDownToZero(botsBefore, eliminatedBots);
  const std::uint32_t lostFigures = CountLostFigures(botsBefore, botsAfter, totalBots);
  // Replaces the whole previous change, including its loss and lock marks. Callers must therefore
  // set their own fields after this function, not before.
  quest.ProgressDiff = {
      .PlayersFailedCount = eliminatedBots, .HasProgressToShowOnScreen = true, .HasProgressToApply = true};
  quest.ProgressDiff.EnemiesFailed =
      ChooseRandomFigures(quest.ProgressActual.EnemiesAlive, lostFigures, random);
}
}  // namespace

// --- bots

std::vector<std::string> GenerateNames(std::uint32_t count, base::Random& random) {
  // Each name is one letter and no letter is used twice, so there are at most 26 names, even if
  // count is higher.
  std::string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
  std::vector<std::string> names;
  while (names.size() < count && !letters.empty()) names.emplace_back(1, RemoveRandomItem(letters, random));
  return names;
}

// Figures are numbered from 1. These numbers are the keys that EnemiesFailed later uses to remove
// them.
Enemies CreateEnemies(std::uint32_t count, base::Random& random) {
  Enemies enemies;
  for (std::uint32_t figure = 1; std::string & name : GenerateNames(count, random))
    enemies[figure++] = std::move(name);
  return enemies;
}

std::uint32_t CalculateEnemiesEliminationCount(float fraction, std::uint32_t enemiesAliveCount) {
  return static_cast<std::uint32_t>(base::RoundToInt64(static_cast<float>(enemiesAliveCount) * fraction));
}

// Scales the bots to figures and rounds up, so that at least one figure stays while any bot is
// alive. If EnemiesVisualsCount were 10, 35 of 100 bots would give 3.5, cut to 3, plus 1, so 4
// figures. The minimum keeps the added 1 from exceeding the full number.
std::uint32_t CalculateEnemiesMarksCount(std::uint32_t enemies, std::uint32_t totalEnemies) {
  if (enemies == 0) return 0;
  if (enemies >= totalEnemies) return EnemiesVisualsCount;
  const float figures = static_cast<float>(enemies) / static_cast<float>(totalEnemies) * EnemiesVisualsCount;
  return std::min(EnemiesVisualsCount, static_cast<std::uint32_t>(figures) + 1);
}

// --- one try

void FillInitialProgress(CrocoQuestEventData& quest, const CrocoQuestEventBalanceData& balance,
                         const CrocoQuestEventSequenceData& sequence, base::Random& random) {
  // Throws if Meta is missing, so the balance must have passed FindErrors() first.
  const CrocoQuestEventBalanceMeta& meta = balance.Meta.value();
  quest.Rewards = balance.Rewards;
  // PlayersTotal is one more than BotsCount because it includes the user. Replacing the whole
  // struct also clears an old wait and attempt number, so ResetProgress() has to come after it.
  quest.GameplayData = {
      .EnemiesEliminationPercentFrom = meta.BotsEliminationPercentFrom,
      .EnemiesEliminationPercentTo = meta.BotsEliminationPercentTo,
      .NextTryDelay = meta.NextTryDelay,
      .PlayersTotal = meta.BotsCount + 1,
      .LevelsTotal = meta.UseSequence ? static_cast<std::uint32_t>(sequence.Levels.size()) : meta.LevelsCount,
      .UseSequence = meta.UseSequence,
      .Sequence = sequence.Levels};
  ResetProgress(quest, random);
}

void FinishLevel(CrocoQuestEventData& quest, base::Random& random) {
  // Leaves the last change as it is when the quest is already finished, so that nothing new is
  // pending.
  if (quest.ProgressActual.LevelsFinished >= quest.GameplayData.LevelsTotal) return;
  PrepareBotElimination(quest, random);
  quest.ProgressDiff.LevelsFinished = 1;
  quest.ProgressDiff.HasProgressToShowOnWidget = true;
}

void LoseLevel(CrocoQuestEventData& quest, base::Random& random) {
  PrepareBotElimination(quest, random);
  // The user drops out together with the bots: if 20 bots are eliminated, the count becomes 21.
  ++quest.ProgressDiff.PlayersFailedCount;
  quest.ProgressDiff.IsPlayerFailed = true;
  quest.ProgressDiff.IsLockedForUpdate = true;
}

void ApplyCurrentProgress(CrocoQuestEventData& quest) {
  CrocoQuestEventTotalProgressData& progress = quest.ProgressActual;
  CrocoQuestEventCurrentProgressData& change = quest.ProgressDiff;
  // Copy the state before changing it, so that ProgressPrevious and ProgressActual hold the
  // progress before and after this level.
  quest.ProgressPrevious = progress;
  progress.PlayersAliveCount = SubtractDownToZero(progress.PlayersAliveCount, change.PlayersFailedCount);
  for (const std::uint32_t figure : change.EnemiesFailed) progress.EnemiesAlive.erase(figure);
  // A loss leaves LevelsFinished in the change at its initial value, and a win adds 1. The limit
  // keeps the sum within the quest's levels.
  progress.LevelsFinished =
      std::min(progress.LevelsFinished + change.LevelsFinished, quest.GameplayData.LevelsTotal);
  change.HasProgressToApply = false;
}

// Needs PlayersTotal, so GameplayData must be filled first. Emptying ProgressDiff also removes the
// lock set by a loss.
void ResetProgress(CrocoQuestEventData& quest, base::Random& random) {
  quest.ProgressActual = {.PlayersAliveCount = quest.GameplayData.PlayersTotal,
                          .EnemiesAlive = CreateEnemies(EnemiesVisualsCount, random)};
  quest.ProgressPrevious = quest.ProgressActual;
  quest.ProgressDiff = {};
  ++quest.GameplayData.AttemptNumber;
}

bool IsComplete(const CrocoQuestEventData& quest) {
  const std::uint32_t levelsTotal = quest.GameplayData.LevelsTotal;
  // Without the check for 0, a quest whose rules aren't set yet would count as complete, because 0
  // >= 0.
  return !quest.ProgressDiff.IsPlayerFailed && levelsTotal > 0 &&
         quest.ProgressActual.LevelsFinished >= levelsTotal;
}

std::uint32_t GetEnemiesAliveCount(const CrocoQuestEventData& quest) {
  // After a loss has been applied, the user is no longer among the living players. With 101
  // players and 20 eliminated bots, a win leaves 81 players and a loss leaves 80. Both give 80
  // bots.
  return SubtractDownToZero(quest.ProgressActual.PlayersAliveCount,
                            quest.ProgressDiff.IsPlayerFailed ? 0 : 1);
}

std::uint32_t GetRealFailedEnemiesCount(const CrocoQuestEventData& quest) {
  // LoseLevel() added the user to this count, so a loss with 21 failed players means 20 bots.
  return SubtractDownToZero(quest.ProgressDiff.PlayersFailedCount, quest.ProgressDiff.IsPlayerFailed ? 1 : 0);
}

// --- rewards

std::uint32_t SplitRewardAmount(std::uint32_t rewardAmount, std::uint32_t playersCount) {
  if (rewardAmount == 0 || playersCount == 0) return 0;
  // 1000 split among 7 players is about 142.86 and becomes 143. 5 split among 80 rounds to 0 but
  // is raised to 1, so a survivor gets something of every nonzero reward. The shares can therefore
  // add up to more than the original amount.
  const double share = static_cast<float>(rewardAmount) / static_cast<float>(playersCount);
  return static_cast<std::uint32_t>(std::clamp<double>(std::round(share), 1, rewardAmount));
}

Rewards CalculateRewardsForPlayer(const std::function<bool(events::EventsRewardType)>& canBeShown,
                                  const Rewards& originRewards, std::uint32_t playersCount) {
  Rewards shares;
  // A type that can't be shown is left out and its amount isn't moved to the other rewards. The
  // order of the remaining ones is kept.
  for (const auto& [type, amount] : originRewards)
    if (const std::uint32_t share = SplitRewardAmount(amount, playersCount); share > 0 && canBeShown(type))
      shares.push_back({type, share});
  return shares;
}

}  // namespace croco
