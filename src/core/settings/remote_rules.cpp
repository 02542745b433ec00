#include "core/settings/remote_rules.h"

#include <algorithm>

#include "core/services/project_context.h"
#include "core/settings/config_controller.h"

namespace core {

namespace {
int ReadRemoteValue(std::string_view key, int byDefault) {
  const auto* config = ProjectContext::GetInstance<IConfigController>();
  return config ? config->GetConfigValue(key, byDefault) : byDefault;
}
}  // namespace

bool GameplayDataUtils::IsOnlyStandardDifficultyScores() {
  return ReadRemoteValue("score_only_standard", 0) == 1;
}

bool GameplayDataUtils::IsDifficultyScoreIncludedIn(base::LevelDifficulty difficulty) {
  using enum base::LevelDifficulty;
  return IsOnlyStandardDifficultyScores() || (difficulty != Fast && difficulty != Giant);
}

bool GameplayDataUtils::IsGameTypeScoreIncluded(base::GameType gameType) {
  return !IsOnlyStandardDifficultyScores() || gameType == base::GameType::Default;
}

int GameplayDataUtils::GetBalanceVersion() {
  return ReadRemoteValue("score_balance_version", 0);
}

int MechanicsHelper::GetMaxMistakesCount(base::GameMode) {
  return std::max(ReadRemoteValue("lives", 3), 1);
}

}  // namespace core
