// The ContestEvent functions that download and check packages.
#include <algorithm>

#include "base/text.h"
#include "features/events/content/package_selection.h"
#include "features/events/contests/contest_event.h"

namespace events {

namespace {
// Links a package type to its name in the waiting report and to the error used when its pack can't
// be mounted. TryUsePackage reads an empty error as success, so the empty text for Levels relies
// on levels being handled before MountAndFindError is called.
struct PackageNames {
  EventPackageType type;
  const char* reportName;
  const char* missingPackError;
};
// The packages, in the order in which they are listed in analytics events.
constexpr PackageNames ContestPackageNames[]{{EventPackageType::Banner, "banner", "Has no BannerData"},
                                             {EventPackageType::Resources, "res", "Has no BundleData"},
                                             {EventPackageType::Levels, "levels", ""},
                                             {EventPackageType::Localization, "loc", "Has no Localization"}};
}  // namespace

void ContestEvent::StartPackageDownloads() {
  if (_isRetired) return;
  CacheAwards();
  _packages.StartDownload();
  // The flag is read again because the event may have been retired while StartDownload ran.
  // Without this check, updates would be requested for a retired event.
  if (!_isRetired) DownloadUpdates();
}

void ContestEvent::DownloadUpdates() {
  EventPackages& packages = CommonData().PackagesOf(*_record);
  bool isChanged = false;
  // The |= operator evaluates its right side even when isChanged is already true, so each type
  // gets its request. A short-circuiting || would stop at the first change.
  for (const EventPackageType type : base::GetEnumValues<EventPackageType>())
    isChanged |= RequestListedVersion(packages, Config().Packages, type, Framework().Packages(), Meta());
  if (isChanged) Save();
}

bool ContestEvent::TryUsePackage(const MasterConfigEventPackage& package) {
  const EventPackageType type = package.PackageType;
  if (type == EventPackageType::Levels) return ValidateLevels(package);
  if (const std::string error = MountAndFindError(package); !error.empty()) {
    // Runs for a rejected pack and also when Mount returned null, so a failed package isn't left
    // mounted.
    Assets().Unmount(type);
    ReportInvalidPackage(package, error);
    return false;
  }
  Assets().AddTexts(type);
  Assets().AddSounds(type);
  return true;
}

// Accepts packages of unknown types, because they may be intended for a later version of the game.
std::string ContestEvent::MountAndFindError(const MasterConfigEventPackage& package) {
  const EventPackageType type = package.PackageType;
  const PackageNames* names = std::ranges::find(ContestPackageNames, type, &PackageNames::type);
  if (names == std::end(ContestPackageNames)) return {};
  ui::Pack* pack = Assets().Mount(package);
  if (!pack) return names->missingPackError;
  if (type == EventPackageType::Localization) {
    // A localization pack is judged only by whether its texts could be added. The content and
    // layout checks below don't apply to it.
    const bool hasTexts = Assets().AddTexts(type);
    return hasTexts ? "" : names->missingPackError;
  }
  const std::string error = FindPackContentError(type, *pack);
  if (error.empty() && !pack->AreLayoutsValid()) return "Has a damaged layout";
  return error;
}

void ContestEvent::ReportPackageException(const MasterConfigEventPackage& package, ExceptionReason reason,
                                          std::string_view message) const {
  const std::string type = base::ToLower(base::NameOf(package.PackageType));
  // For example, event 12 with banner package 7 gives "ev_12_banner_7".
  ReportException("packages", reason, base::Format("ev_{0}_{1}_{2}", EventId(), type, package.PackageId),
                  message);
}

void ContestEvent::ReportWaiting() const {
  std::vector<std::string> readyParts;
  const auto addReadyPackages = [&](const std::string& suffix, bool areAllReady, const auto& isReady) {
    // Replaces the separate names with one entry. If only banner and res are downloaded, only
    // banner is valid and the conditions are passed, the report is
    // "conditions_passed,banner_downloaded,res_downloaded,banner_valid".
    if (areAllReady) return readyParts.push_back("all" + suffix);
    for (const PackageNames& package : ContestPackageNames)
      if (isReady(package.type)) readyParts.push_back(package.reportName + suffix);
  };
  if (HasFlag(EventFlags::ConditionsPassed)) readyParts.emplace_back("conditions_passed");
  addReadyPackages("_downloaded", _packages.IsAllDownloaded(),
                   [this](EventPackageType type) { return _packages.IsDownloaded(type); });
  addReadyPackages("_valid", _packages.IsAllValid(),
                   [this](EventPackageType type) { return _packages.IsValid(type); });
  ReportState(EventState::wait, base::Join(readyParts, ","));
}

}  // namespace events
