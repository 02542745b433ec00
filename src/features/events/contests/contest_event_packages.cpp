// The ContestEvent functions that download and check packages.
#include <algorithm>

#include "base/text.h"
#include "base/text_list.h"
#include "features/events/content/package_selection.h"
#include "features/events/contests/contest_event.h"

namespace events {

namespace {
struct PackageWords {
  EventPackageType type;
  const char* nameInReports;
  const char* errorIfNoPack;
};
// Analytics reports list the packages in this order.
constexpr PackageWords ContestPackageWords[]{{EventPackageType::Banner, "banner", "Has no BannerData"},
                                             {EventPackageType::Resources, "res", "Has no BundleData"},
                                             {EventPackageType::Levels, "levels", ""},
                                             {EventPackageType::Localization, "loc", "Has no Localization"}};
}  // namespace

void ContestEvent::StartPackages() {
  if (_isRetired) return;
  CacheAwards();
  _packages.StartDownload();
  if (!_isRetired) DownloadUpdates();
}

void ContestEvent::DownloadUpdates() {
  EventPackages& packages = CommonData().PackagesOf(*_meta);
  bool isChanged = false;
  for (const EventPackageType type : base::GetEnumValues<EventPackageType>())
    isChanged |= FollowUpdate(packages, Config().Packages, type, Framework().Packages(), Meta());
  if (isChanged) Save();
}

bool ContestEvent::Validate(const MasterConfigEventPackage& package) {
  const EventPackageType type = package.PackageType;
  if (type == EventPackageType::Levels) return ValidateLevels(package);
  if (const std::string error = FindPackError(package); !error.empty()) {
    Assets().Unmount(type);
    ReportInvalid(package, error);
    return false;
  }
  Assets().AddTexts(type);
  Assets().AddSounds(type);
  return true;
}

// Accepts packages of unknown types, because they may be intended for a later version of the game.
std::string ContestEvent::FindPackError(const MasterConfigEventPackage& package) {
  const EventPackageType type = package.PackageType;
  const PackageWords* words = std::ranges::find(ContestPackageWords, type, &PackageWords::type);
  if (words == std::end(ContestPackageWords)) return {};
  ui::Pack* pack = Assets().Mount(package);
  if (!pack) return words->errorIfNoPack;
  if (type == EventPackageType::Localization) return Assets().AddTexts(type) ? "" : words->errorIfNoPack;
  const std::string error = CheckPack(type, *pack);
  return error.empty() && !pack->AreLayoutsValid() ? "Has a damaged layout" : error;
}

void ContestEvent::ReportPackageException(const MasterConfigEventPackage& package, ExceptionReason reason,
                                          std::string_view message) const {
  const std::string type = base::ToLower(base::NameOf(package.PackageType));
  ReportException("packages", reason, base::Format("ev_{0}_{1}_{2}", EventId(), type, package.PackageId),
                  message);
}

void ContestEvent::ReportWait() const {
  std::vector<std::string> ready;
  const auto add = [&](bool isAll, auto isOne, const std::string& ending) {
    if (isAll) return ready.push_back("all" + ending);
    for (const PackageWords& each : ContestPackageWords)
      if ((_packages.*isOne)(each.type)) ready.push_back(each.nameInReports + ending);
  };
  if (HasFlag(EventFlags::ConditionsPassed)) ready.emplace_back("conditions_passed");
  add(_packages.IsAllDownloaded(), &CommonEventPackagesController::IsDownloaded, "_downloaded");
  add(_packages.IsAllValid(), &CommonEventPackagesController::IsValid, "_valid");
  ReportState(EventState::wait, base::Join(ready, ","));
}

}  // namespace events
