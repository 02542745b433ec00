// The rules of the croco quest. After each level, a random number of the remaining bots (simulated players)
// drop out. If the player wins all levels, they share the rewards with the remaining bots.
#pragma once

#include "base/random.h"
#include "features/croco/wire/quest_saves.h"

namespace croco {

// --- bots
// Returns up to 26 names. Each name is a different letter.
std::vector<std::string> GenerateNames(std::uint32_t count, base::Random& random);
Enemies CreateEnemies(std::uint32_t count, base::Random& random);
std::uint32_t CalculateEnemiesEliminationCount(float fraction, std::uint32_t enemiesAliveCount);
// Returns how many figures on the screen represent `enemies`.
std::uint32_t CalculateEnemiesMarksCount(std::uint32_t enemies, std::uint32_t totalEnemies);

// --- one try (`balance`, the quest's rules, must be valid)
void FillInitialProgress(CrocoQuestEventData& quest, const CrocoQuestEventBalanceData& balance,
                         const CrocoQuestEventSequenceData& sequence, base::Random& random);
// FinishLevel() and LoseLevel() only store the change in ProgressDiff. ApplyCurrentProgress() applies it.
void FinishLevel(CrocoQuestEventData& quest, base::Random& random);
void LoseLevel(CrocoQuestEventData& quest, base::Random& random);
void ApplyCurrentProgress(CrocoQuestEventData& quest);
void ResetProgress(CrocoQuestEventData& quest, base::Random& random);  // for the next try

bool IsComplete(const CrocoQuestEventData& quest);
std::uint32_t GetEnemiesAliveCount(const CrocoQuestEventData& quest);
// Returns the number of bots that dropped out after the latest level.
std::uint32_t GetRealFailedEnemiesCount(const CrocoQuestEventData& quest);

// --- rewards
std::uint32_t SplitRewardAmount(std::uint32_t rewardAmount, std::uint32_t playersCount);
Rewards CalculateRewardsForPlayer(const std::function<bool(events::EventsRewardType)>& canBeShown,
                                  const Rewards& originRewards, std::uint32_t playersCount);

}  // namespace croco
