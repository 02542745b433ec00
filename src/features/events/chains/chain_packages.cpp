/*
 * Keeps the record of which package versions an event uses in step with the files in the package
 * store, and mounts packs from those files. `Current` names the versions in use, `Update` those
 * that are to replace them, and the event's configuration supplies the listed versions to compare
 * with. The constructor settles `Current` first, because downloads, loading and error reports all
 * look a package up there. Levels packages are replaced at once, whereas newer versions of the
 * others wait in the background. A rejected package loses its file but keeps its record, so a
 * later Download() can fetch it again.
 */
#include "features/events/chains/chain_packages.h"

#include "base/text.h"
#include "features/events/chains/chain_module.h"
#include "features/events/content/package_selection.h"
#include "features/events/content/package_store.h"
#include "features/events/event_instance.h"

namespace events {

// Leaves the lists in `packages` unchanged, so the caller must clear and save the record
// afterwards, as ChainModule::ResetPackages() does.
void DeletePackages(const ChainPackagesData& packages, PackageStore& store) {
  for (const PackagePersistantData& oldPackage : packages.Packages)
    store.RemovePackageUpdate({oldPackage.PackageType, oldPackage.PackageId, oldPackage.UpdatedAtUnix});
  store.AbortAndRemove(packages.Current);
  store.AbortAndRemove(packages.Update);
}

ChainPackages::ChainPackages(EventInstance& event, const ChainRules& rules,
                             IDataFile<ChainPackagesData>& file)
    : _event(event), _rules(rules), _file(file) {
  SelectPackagesAndDeleteOthers(Data(), event.Config().Packages, Store());
  _file.Save();
}

PackageStore& ChainPackages::Store() const {
  return _event.Framework().Packages();
}

// ChainModule::DeleteEventData() clears this file when an event ends. A late save, for example
// from SetFlag(), would write the record back.
void ChainPackages::Save() const {
  if (!_event.IsRetired()) _file.Save();
}

// Also returns false if `Current` has no record of this type, so after a true result GetPackage()
// can't return null.
bool ChainPackages::IsPackageDownloaded(EventPackageType type) const {
  const auto* package = GetPackage(Data().Current, type);
  return package && Store().IsPackageDownloaded(*package);
}

bool ChainPackages::AreResourcesAndLevelsLoaded() const {
  return IsPackageDownloaded(EventPackageType::Resources) && IsPackageDownloaded(EventPackageType::Levels);
}

std::vector<std::string> ChainPackages::MissingDownloads() const {
  constexpr std::pair<EventPackageType, const char*> Downloads[]{
      {EventPackageType::Banner, "download_banner"},
      {EventPackageType::Resources, "download_packs"},
      {EventPackageType::Levels, "download_levels"}};
  std::vector<std::string> missing;
  for (const auto& [packageType, downloadName] : Downloads)
    if (!IsPackageDownloaded(packageType)) missing.emplace_back(downloadName);
  return missing;
}

// Pass a single bit, because HasFlag() is already true if one bit of a mask is set. Past the check
// the bit is known to differ, so XOR sets or clears it: with Flags 5, setting 2 gives 7, and
// clearing 4 gives 1.
void ChainPackages::SetFlag(std::uint64_t flag, bool isSet) {
  if (HasFlag(flag) == isSet) return;
  Data().Flags ^= flag;
  Save();
}

// --- downloads

// Aborts an earlier download of the package first. If that download has failed, the store would otherwise not
// try again before the next session.
void ChainPackages::Download(EventPackageType type, const OnDownloaded& onDownloaded) {
  const auto* current = GetPackage(Data().Current, type);
  if (!current) return onDownloaded(PackageCallbackReason::Error);
  if (IsPackageDownloaded(type)) return onDownloaded(PackageCallbackReason::Success);
  // Copied because `current` points into the saved list, which may change while the store is
  // working.
  const MasterConfigEventPackage package = *current;
  PackageStore& store = Store();
  store.AbortDownloadPackage(package);
  constexpr bool withVersionCheck = false;
  // The listed version isn't on the device at this point, so a match without the version check
  // means that another version is. That one stays in use until the restart, except for levels.
  const bool keepsOldVersionUntilRestart =
      type != EventPackageType::Levels && store.IsPackageDownloaded(package, withVersionCheck);
  store.RequestDownloadPackage(package, _scope.WhileAlive(onDownloaded), _event.Meta(),
                               {.UseColdUpdate = keepsOldVersionUntilRestart});
}

// Deleting the package before the new one is downloaded is safe, because the event has its own saved copy of
// the level configuration.
void ChainPackages::ReplaceOutdatedLevelsPackage() {
  const auto isLevels = [](const auto& package) { return package.PackageType == EventPackageType::Levels; };
  EventPackages& packages = Data();
  const auto* listed = GetPackage(_event.Config().Packages, EventPackageType::Levels);
  const auto* current = GetPackage(packages.Current, EventPackageType::Levels);
  // Compares for equality, not by age, so a listed package that differs in any compared field
  // replaces the current one.
  if (!listed || (current && *current == *listed)) return;
  if (current) {
    // `current` points into `packages.Current`, so the store must get it before erase_if() moves
    // or destroys the element.
    const std::span outdatedPackages(current, 1), packagesToKeep(listed, 1);
    Store().AbortAndRemove(outdatedPackages, packagesToKeep);
  }
  std::erase_if(packages.Current, isLevels);
  // A levels update that is still waiting would otherwise replace the listed version later.
  std::erase_if(packages.Update, isLevels);
  packages.Current.push_back(*listed);
  Save();
}

void ChainPackages::DownloadUpdates() {
  using enum EventPackageType;
  bool havePackagesChanged = false;
  // Levels are left out because ReplaceOutdatedLevelsPackage() handles them. `|=` doesn't
  // short-circuit, so a change to the banner doesn't keep the other types from being requested.
  for (const EventPackageType type : {Banner, Resources, Localization})
    havePackagesChanged |=
        RequestListedVersion(Data(), _event.Config().Packages, type, Store(), _event.Meta());
  if (havePackagesChanged) Save();
}

// --- content

ui::Pack* ChainPackages::Load(EventPackageType type) {
  // Returning a mounted pack here also keeps its texts and sounds from being added a second time.
  if (ui::Pack* mounted = _event.Assets().Find(type)) return mounted;
  if (!IsPackageDownloaded(type)) return nullptr;
  ui::Pack* pack = _event.Assets().Mount(*GetPackage(Data().Current, type));
  if (!pack) {
    Reject(type, type == EventPackageType::Banner ? _rules.BannerSubject : _rules.ResourcesSubject);
    return nullptr;
  }
  _event.Assets().AddTexts(type);
  _event.Assets().AddSounds(type);
  return pack;
}

// Reports before removing, while the package is still in place. For event 12, the error "bad id"
// gives the message "event_id:12. error: bad id".
void ChainPackages::Reject(EventPackageType type, std::string_view subject, std::string_view error) {
  if (error.empty())
    Report(type, ExceptionReason::no_data, subject);
  else
    Report(type, ExceptionReason::invalid_value, subject, base::Format(". error: {0}", error));
  _event.Assets().Unmount(type);
  Remove(type);
}

void ChainPackages::Remove(EventPackageType type) const {
  if (const auto* package = GetPackage(Data().Current, type)) Store().RemovePackage(*package);
}

void ChainPackages::Report(EventPackageType type, ExceptionReason reason, std::string_view subject,
                           std::string_view details) const {
  const auto* package = GetPackage(Data().Current, type);
  // Without a record there is no id to report, so the source has the type's name instead of its
  // number and the id.
  const std::string source = package
                                 ? base::Format("package_{0}_{1}", static_cast<int>(type), package->PackageId)
                                 : base::Format("package_{0}", base::NameOf(type));
  _event.ReportException(source, reason, subject, base::Format("event_id:{0}{1}", _event.EventId(), details));
}

}  // namespace events
