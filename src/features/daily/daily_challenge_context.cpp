#include "features/daily/daily_challenge_context.h"

#include "core/services/project_context.h"
#include "features/daily/daily_challenge_controller.h"

namespace daily {

DailyChallengeContext::DailyChallengeContext(DailyChallengeController& controller,
                                             DailyChallengeInitializationData game)
    : Controller(controller), Game(std::move(game)) {}

DailyChallengeContext& DailyChallengeContext::Get() {
  return core::ProjectContext::Get<DailyChallengeController>().Context();
}

LoadingState DailyChallengeContext::PackageState(std::string_view monthKey) const {
  if (Settings.UseLocalVdr) return LoadingState::local;
  return Cache.IsPackExist(monthKey) ? LoadingState::ready : LoadingState::loading;
}

}  // namespace daily
