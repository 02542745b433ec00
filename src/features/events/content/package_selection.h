// Decides which version of each package an event uses. While a newer version is being downloaded, the event
// keeps its current one. PackageStore switches to the newer version on the next launch.
#pragma once

#include <functional>

#include "features/events/wire/master_config.h"

namespace events {

struct PackageSelection {
  EventPackages Packages;
  std::vector<MasterConfigEventPackage> ToRemove;
};

using IsDownloadedTest = std::function<bool(const MasterConfigEventPackage&)>;

// Package types in `ignoredTypes` keep their current version.
PackageSelection SelectPackages(const EventPackages& stored,
                                std::span<const MasterConfigEventPackage> listedPackages,
                                const IsDownloadedTest& isDownloaded,
                                std::span<const EventPackageType> ignoredTypes = {});

class PackageStore;
// Called when an event object is created. Updates the event's stored `packages`, and deletes package versions
// that the event no longer needs.
void SelectPackagesAndDeleteOthers(EventPackages& packages,
                                   std::span<const MasterConfigEventPackage> listedPackages,
                                   PackageStore& store);

struct AnalyticsEventMeta;
// If the server lists a version of the package that the event doesn't use yet, downloads it as a pending
// update. Removes a pending update that is outdated. Returns true if `packages` has changed.
bool RequestListedVersion(EventPackages& packages, std::span<const MasterConfigEventPackage> listedPackages,
                          EventPackageType type, PackageStore& store, const AnalyticsEventMeta& meta);

}  // namespace events
