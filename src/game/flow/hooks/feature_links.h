// Interfaces of the features that can be opened through links. If a feature is off, its links do nothing.
#pragma once

#include "game/flow/absence/deep_link_helper.h"

namespace game {

// Seasonal events.
class ILiveOpsLinks {
 public:
  virtual ~ILiveOpsLinks() = default;
  // Returns false if there is no matching event.
  virtual bool OpenLiveOpsScreenFromDeeplink(const std::string& link) = 0;
  virtual void CloseStartScreen() = 0;
};

class ITournamentsLinks {
 public:
  virtual ~ITournamentsLinks() = default;
  virtual DeepLinkAnswer OpenTournamentsScreenFromDeeplink(const std::string& link) = 0;
};

// Live events.
class IEventsLinks {
 public:
  virtual ~IEventsLinks() = default;
  virtual bool TryOpenByDeeplink(const std::string& link) = 0;
};

void AddFeatureLinks(DeepLinkHelper& links);

}  // namespace game
