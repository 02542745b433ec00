/*
 * Connects link prefixes to features that are looked up in the service container at the moment a
 * link is opened. A feature that is absent or doesn't accept the link gives NotFound.
 */
#include "game/flow/hooks/feature_links.h"

#include "base/terms/constants.h"
#include "core/services/project_context.h"
#include "game/analytics/sudoku_analytics.h"

namespace game {

using core::ProjectContext;

namespace {
DeepLinkAnswer OpenLiveOps(const std::string& link) {
  auto* liveOps = ProjectContext::GetInstance<ILiveOpsLinks>();
  // The start screen is closed and the link reported only after an event has opened, so a failed
  // link leaves the screen as it was.
  if (!liveOps || !liveOps->OpenLiveOpsScreenFromDeeplink(link)) return DeepLinkAnswer::NotFound;
  liveOps->CloseStartScreen();
  SudokuAnalytics::DeeplinkOpened(link);
  return DeepLinkAnswer::Success;
}

DeepLinkAnswer OpenTournaments(const std::string& link) {
  auto* tournaments = ProjectContext::GetInstance<ITournamentsLinks>();
  return tournaments ? tournaments->OpenTournamentsScreenFromDeeplink(link) : DeepLinkAnswer::NotFound;
}

DeepLinkAnswer OpenEvent(const std::string& link) {
  auto* events = ProjectContext::GetInstance<IEventsLinks>();
  return events && events->TryOpenByDeeplink(link) ? DeepLinkAnswer::Success : DeepLinkAnswer::NotFound;
}

DeepLinkAnswer OpenCurrentEvent(const std::string& link) {
  // Seasonal events go first. If they answer NotFound and tournaments answer DelayNeeded,
  // DelayNeeded is returned. If neither accepts the link, the result is WrongURL.
  for (const auto openLink : {OpenLiveOps, OpenTournaments}) {
    const DeepLinkAnswer result = openLink(link);
    if (result == DeepLinkAnswer::Success || result == DeepLinkAnswer::DelayNeeded) return result;
  }
  return DeepLinkAnswer::WrongURL;
}

}  // namespace

void AddFeatureLinks(DeepLinkHelper& links) {
  using Keys = base::ModuleConstants::Ads;
  links.Add({std::string(Keys::DeepLinkUniversal), OpenCurrentEvent});
  links.Add({std::string(Keys::DeepLinkLiveOps), OpenLiveOps});
  links.Add({std::string(Keys::DeepLinkTournaments), OpenTournaments});
  links.Add({"vardimontsudoku://", OpenEvent});  // all other links; each event recognises its own
}

}  // namespace game
