// The rules of the quest. Every level, won or lost, knocks out a random share of the bots that are left; a
// lost one takes the player out too, until the next try. Ten figures stand for the bots, one for each tenth
// of them that is begun. Who wins every level shares the rewards with the bots that are still there.
#pragma once

#include "base/random.h"
#include "features/croco/wire/quest_saves.h"

namespace croco {

// --- bots
std::vector<std::string> GenerateNames(std::uint32_t count, base::Random& random);  // distinct; 26 at most
Enemies CreateEnemies(std::uint32_t count, base::Random& random);
std::uint32_t CalculateEnemiesEliminationCount(float part, std::uint32_t enemiesAliveCount);
std::uint32_t CalculateEnemiesMarksCount(std::uint32_t enemies, std::uint32_t totalEnemies);  // figures

// --- a try. The balance is a valid one.
void FillInitialProgress(CrocoQuestEventData& data, const CrocoQuestEventBalanceData& balance,
                         const CrocoQuestEventSequenceData& sequence, base::Random& random);
// These two only describe the step in ProgressDiff.
void FinishLevel(CrocoQuestEventData& data, base::Random& random);
void LoseLevel(CrocoQuestEventData& data, base::Random& random);
void ApplyCurrentProgress(CrocoQuestEventData& data);
void ResetProgress(CrocoQuestEventData& data, base::Random& random);  // for the next try

bool IsComplete(const CrocoQuestEventData& data);
std::uint32_t GetEnemiesAliveCount(const CrocoQuestEventData& data);
std::uint32_t GetRealFailedEnemiesCount(const CrocoQuestEventData& data);  // by the last step

// --- the end
std::uint32_t SplitRewardAmount(std::uint32_t rewardAmount, std::uint32_t playersCount);
Rewards CalculateRewardsForPlayer(const std::function<bool(events::EventsRewardType)>& canBeShown,
                                  const Rewards& originRewards, std::uint32_t playersCount);

}  // namespace croco
