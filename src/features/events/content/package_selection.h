// Which version of each package an event uses: it goes on with the one that it has while a newer one is
// fetched, and changes over when it is next built.
#pragma once

#include <functional>

#include "features/events/wire/master_config.h"

namespace events {

struct PackageSelection {
  EventPackages Packages;
  std::vector<MasterConfigEventPackage> ToRemove;
};

using IsDownloadedTest = std::function<bool(const MasterConfigEventPackage&)>;

// Types in `ignored` keep what they have.
PackageSelection SelectPackages(const EventPackages& stored,
                                std::span<const MasterConfigEventPackage> configured,
                                const IsDownloadedTest& isDownloaded,
                                std::span<const EventPackageType> ignored = {});

class PackageStore;
// The same for an event that is being built; what it no longer needs is removed.
void SelectPackages(EventPackages& packages, std::span<const MasterConfigEventPackage> configured,
                    PackageStore& store);

// Makes the configuration's package of this type the pending update, unless it is in use. Updates that are no
// longer wanted are removed from the store, and the wanted one is fetched. Answers whether the list changed.
struct AnalyticsEventMeta;
bool FollowUpdate(EventPackages& packages, std::span<const MasterConfigEventPackage> configured,
                  EventPackageType type, PackageStore& store, const AnalyticsEventMeta& meta);

}  // namespace events
