// Which link leads to which feature. A feature that can be opened so binds itself under its interface; while
// it does not exist, its links open nothing.
#pragma once

#include "game/flow/absence/deep_link_helper.h"

namespace game {

// Seasonal events.
class ILiveOpsLinks {
 public:
  virtual ~ILiveOpsLinks() = default;
  virtual bool OpenLiveOpsScreenFromDeeplink(const std::string& link) = 0;  // false: no event fits it
  virtual void CloseStartScreen() = 0;
};

class ITournamentsLinks {
 public:
  virtual ~ITournamentsLinks() = default;
  virtual DeepLinkAnswer OpenTournamentsScreenFromDeeplink(const std::string& link) = 0;
};

// Timed events: they find out by themselves which of them is meant.
class IEventsLinks {
 public:
  virtual ~IEventsLinks() = default;
  virtual bool TryOpenByDeeplink(const std::string& link) = 0;
};

void AddFeatureLinks(DeepLinkHelper& links);

}  // namespace game
