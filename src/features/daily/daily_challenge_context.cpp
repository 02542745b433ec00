#include "features/daily/daily_challenge_context.h"

#include "core/services/project_context.h"

namespace daily {

DailyChallengeContext& DailyChallengeContext::Get() {
  return core::ProjectContext::Get<DailyChallengeContext>();
}

LoadingState DailyChallengeContext::PackageState(std::string_view monthKey) const {
  if (Settings.UseLocalVdr) return LoadingState::local;
  return Cache.IsPackExist(monthKey) ? LoadingState::ready : LoadingState::loading;
}

}  // namespace daily
