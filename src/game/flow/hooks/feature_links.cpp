#include "game/flow/hooks/feature_links.h"

#include "base/terms/constants.h"
#include "core/services/project_context.h"
#include "game/analytics/sudoku_analytics.h"

namespace game {

using core::ProjectContext;

namespace {
DeepLinkAnswer OpenLiveOps(const std::string& link) {
  auto* liveOps = ProjectContext::GetInstance<ILiveOpsLinks>();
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
  for (const auto openLink : {OpenLiveOps, OpenTournaments}) {
    const DeepLinkAnswer result = openLink(link);
    if (result == DeepLinkAnswer::Success || result == DeepLinkAnswer::DelayNeeded) return result;
  }
  return DeepLinkAnswer::WrongURL;
}

struct FeatureLink {
  std::string_view key;
  DeepLinkAnswer (*openLink)(const std::string& link);
};
using Keys = base::ModuleConstants::Ads;
constexpr auto FeatureLinks = std::to_array<FeatureLink>({
    {Keys::DeepLinkUniversal, OpenCurrentEvent},
    {Keys::DeepLinkLiveOps, OpenLiveOps},
    {Keys::DeepLinkTournaments, OpenTournaments},
    {"vardimontsudoku://", OpenEvent},  // all other links; each event recognises its own
});

class FeatureLinkProcessor final : public IDeeplinkProcessor {
 public:
  explicit FeatureLinkProcessor(FeatureLink feature) : _feature(feature) {}
  std::string_view Key() const override { return _feature.key; }
  DeepLinkAnswer Handle(const std::string& link) override { return _feature.openLink(link); }

 private:
  FeatureLink _feature;
};
}  // namespace

void AddFeatureLinks(DeepLinkHelper& links) {
  for (const FeatureLink& feature : FeatureLinks) links.Add(std::make_unique<FeatureLinkProcessor>(feature));
}

}  // namespace game
