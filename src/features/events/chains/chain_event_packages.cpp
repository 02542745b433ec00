// The ChainEvent functions that download packages and read the event's balance (its level and reward
// configuration).
#include "base/text.h"
#include "features/events/chains/chain_event.h"
#include "features/events/content/package_selection.h"
#include "features/events/content/package_store.h"

namespace events {

bool ChainEvent::IsPackageDownloaded(EventPackageType type) const {
  // Only the current version in the event's own list counts. A package that isn't listed there is
  // treated as not downloaded.
  const auto* package = GetPackage(StoredPackages().Current, type);
  return package && Framework().Packages().IsPackageDownloaded(*package);
}

bool ChainEvent::AreResourcesAndLevelsLoaded() const {
  return IsPackageDownloaded(EventPackageType::Resources) && IsPackageDownloaded(EventPackageType::Levels);
}

void ChainEvent::SetPackagesFlag(std::uint64_t flag, bool isSet) {
  if (HasPackagesFlag(flag) == isSet) return;
  // The check above has shown that the flag differs from the wanted value, so flipping it is
  // enough. For example, clearing 4 in flags 5 gives 1. Pass a single bit, because a mask with
  // mixed bits would have each of them flipped.
  _packages->Data().Flags ^= flag;
  SavePackages();
}

// --- downloads

void ChainEvent::DownloadPackages() {
  if (_isRemoved) return;
  ReplaceOutdatedLevelsPackage();
  const auto showBannerAndDownloadRest = std::bind_front(&ChainEvent::OnBannerDownloaded, this);
  DownloadPackage(EventPackageType::Banner, showBannerAndDownloadRest);
  // If the banner is already on the device, its callback has run inside DownloadPackage() and may
  // have ended the event.
  const bool hasBannerEndedEvent = _isRemoved;
  if (!hasBannerEndedEvent) DownloadUpdates();
}

void ChainEvent::DownloadUpdates() {
  using enum EventPackageType;
  bool havePackagesChanged = false;
  // Levels are left out, because ReplaceOutdatedLevelsPackage() handles them. The |= operator
  // doesn't short-circuit, so each type is requested even after an earlier one has changed, and
  // the list is saved once at the end.
  for (const EventPackageType type : {Banner, Resources, Localization})
    havePackagesChanged |=
        RequestListedVersion(_packages->Data(), Config().Packages, type, Framework().Packages(), Meta());
  if (havePackagesChanged) SavePackages();
}

// Deletes an outdated levels package before the new one is downloaded. This is safe because the event has its
// own saved copy of the level configuration.
void ChainEvent::ReplaceOutdatedLevelsPackage() {
  const auto isLevels = [](const auto& package) { return package.PackageType == EventPackageType::Levels; };
  EventPackages& packages = _packages->Data();
  const auto* listed = GetPackage(Config().Packages, EventPackageType::Levels);
  const auto* current = GetPackage(packages.Current, EventPackageType::Levels);
  // Without a listed levels package the current one is kept, and an equal one needs no new
  // download.
  if (!listed || (current && *current == *listed)) return;
  if (current) {
    const std::span outdatedPackages(current, 1), packagesToKeep(listed, 1);
    Framework().Packages().AbortAndRemove(outdatedPackages, packagesToKeep);
  }
  // `current` points into this list and is invalid from here on, so the removal above has to come
  // first. `listed` points into the configuration and stays usable.
  std::erase_if(packages.Current, isLevels);
  std::erase_if(packages.Update, isLevels);
  packages.Current.push_back(*listed);
  SavePackages();
}

void ChainEvent::DownloadResources() {
  DownloadPackage(EventPackageType::Resources, std::bind_front(&ChainEvent::OnResourcesDownloaded, this));
}

// Calls `onDownloaded` before returning if the package is unknown (Error) or already on the device
// (Success). Otherwise the result comes when the download ends. Callers must therefore expect the
// event's state to have changed when this function returns.
void ChainEvent::DownloadPackage(EventPackageType type,
                                 const std::function<void(PackageCallbackReason)>& onDownloaded) {
  const auto* current = GetPackage(StoredPackages().Current, type);
  if (!current) return onDownloaded(PackageCallbackReason::Error);
  if (IsPackageDownloaded(type)) return onDownloaded(PackageCallbackReason::Success);

  const auto onDownloadEnded = [this, onDownloaded, type](PackageCallbackReason reason) {
    const bool areLevelsDownloaded =
        type == EventPackageType::Levels && reason == PackageCallbackReason::Success;
    // Reached only after a real download, since a package already on the device returns earlier.
    // The flag is set before the callback runs, because the callback may read the balance in
    // TrySetBalance(), which clears the flag again.
    const bool areSavedLevelsOutdated = areLevelsDownloaded && HasBalance();
    if (areSavedLevelsOutdated) SetPackagesFlag(PackagesFlags::NeedUpdateBalance);
    onDownloaded(reason);
  };
  // Copied, because `current` points into the stored list, which may change while the request is
  // being made.
  const MasterConfigEventPackage package = *current;
  RestartDownload(package, _scope.WhileAlive(onDownloadEnded));
}

// Aborts an earlier download of the package first. If that download has failed, the store would otherwise not
// try again before the next session.
void ChainEvent::RestartDownload(const MasterConfigEventPackage& package,
                                 std::function<void(PackageCallbackReason)> onEnded) {
  PackageStore& store = Framework().Packages();
  store.AbortDownloadPackage(package);
  constexpr bool withVersionCheck = false;
  // Without the version check, an older copy on the device counts too. Such a copy is replaced by
  // a cold update, except for levels, whose outdated version ReplaceOutdatedLevelsPackage() has
  // already removed.
  const bool keepsOldVersionUntilRestart =
      package.PackageType != EventPackageType::Levels && store.IsPackageDownloaded(package, withVersionCheck);
  store.RequestDownloadPackage(package, std::move(onEnded), Meta(),
                               {.UseColdUpdate = keepsOldVersionUntilRestart});
}

void ChainEvent::OnBannerDownloaded(PackageCallbackReason reason) {
  if (reason != PackageCallbackReason::Success) return;
  CompleteDownloadStep(PackagesFlags::BannerLoaded);
  RequestShowBanner();
  if (!_isRemoved) DownloadResources();
}

void ChainEvent::OnResourcesDownloaded(PackageCallbackReason reason) {
  // ResourcesLoaded is raised once per attempt: here on failure, or otherwise after the levels
  // package.
  if (reason != PackageCallbackReason::Success) return ResourcesLoaded.Invoke(reason);
  CompleteDownloadStep(PackagesFlags::ResourcesLoaded);
  DownloadPackage(EventPackageType::Levels, std::bind_front(&ChainEvent::OnLevelsDownloaded, this));
}

void ChainEvent::OnLevelsDownloaded(PackageCallbackReason reason) {
  // An event that is over needs the level configuration only if it has no saved copy.
  const bool needsBalance =
      State() == ChainState::Active || (State() > ChainState::Active && !_isRemoved && !HasBalance());
  if (reason == PackageCallbackReason::Success && needsBalance && !TrySetBalance())
    reason = PackageCallbackReason::Error;
  ResourcesLoaded.Invoke(reason);
}

void ChainEvent::CompleteDownloadStep(std::uint64_t flag) {
  if (HasPackagesFlag(flag) || (State() != ChainState::Wait && State() != ChainState::Active)) return;
  SetPackagesFlag(flag);
  ReportState();
}

// --- packs

ui::Pack* ChainEvent::LoadPack(EventPackageType type) {
  // A mounted pack is returned as it is, so its texts and sounds are added only when it is first
  // mounted.
  if (ui::Pack* mounted = Assets().Find(type)) return mounted;
  // A package that isn't there yet is no error, so nothing is reported. A package that can't be
  // mounted is reported and deleted below.
  if (!IsPackageDownloaded(type)) return nullptr;
  ui::Pack* pack = Assets().Mount(*GetPackage(StoredPackages().Current, type));
  if (!pack) {
    const ChainRules& rules = _module.Rules();
    const bool isBanner = type == EventPackageType::Banner;
    RejectPack(type, isBanner ? rules.BannerSubject : rules.ResourcesSubject);
    return nullptr;
  }
  Assets().AddTexts(type);
  Assets().AddSounds(type);
  return pack;
}

// An empty `error` means that the content is missing, and other text means that it is present but
// invalid. The pack is unmounted before its package is deleted from the store.
void ChainEvent::RejectPack(EventPackageType type, std::string_view subject, std::string_view error) {
  if (error.empty())
    ReportPackage(type, ExceptionReason::no_data, subject);
  else
    ReportPackage(type, ExceptionReason::invalid_value, subject, base::Format(". error: {0}", error));
  Assets().Unmount(type);
  RemovePackage(type);
}

void ChainEvent::RemovePackage(EventPackageType type) const {
  // Only the store's copy is removed. The entry stays in the event's list, so DownloadPackage()
  // can fetch the package again.
  if (const auto* package = GetPackage(StoredPackages().Current, type))
    Framework().Packages().RemovePackage(*package);
}

void ChainEvent::ReportPackage(EventPackageType type, ExceptionReason reason, std::string_view subject,
                               std::string_view details) const {
  const auto* package = GetPackage(StoredPackages().Current, type);
  // With type 2 and package 57, the source is "package_2_57". If the event has no such package,
  // the name of the type is used instead.
  const std::string source = package
                                 ? base::Format("package_{0}_{1}", static_cast<int>(type), package->PackageId)
                                 : base::Format("package_{0}", base::NameOf(type));
  // `details` follows the event's id directly and must bring its own separator: ". error: x" for
  // event 12 gives "event_id:12. error: x".
  ReportException(source, reason, subject, base::Format("event_id:{0}{1}", EventId(), details));
}

// --- balance

bool ChainEvent::TrySetBalance() {
  // Once a balance is stored, this function doesn't read the package again. Newer levels wait for
  // TryUpdateBalance().
  if (HasPackagesFlag(PackagesFlags::BalanceSet) && HasBalance()) return true;
  if (ReadBalance() == BalanceResult::Invalid) return false;
  SetPackagesFlag(PackagesFlags::NeedUpdateBalance, false);
  MarkLevelsValidated();
  CompleteDownloadStep(PackagesFlags::BalanceSet);
  return true;
}

void ChainEvent::TryUpdateBalance() {
  if (!HasPackagesFlag(PackagesFlags::NeedUpdateBalance) || !CanApplyNewBalance()) return;
  SetPackagesFlag(PackagesFlags::NeedUpdateBalance, false);
  // Only a merge into a begun event is announced here. A rejected or unchanged balance leaves the
  // earlier validation as it was.
  if (ReadBalance() == BalanceResult::Merged) MarkLevelsValidated();
}

void ChainEvent::MarkLevelsValidated() {
  _isLevelsValidated = true;
  InvokeLevelsValidated();
}

ChainEvent::BalanceResult ChainEvent::ReadBalance() {
  // A package that hasn't arrived yet gives Invalid without a report, but one that lacks its
  // balance is rejected.
  if (!IsPackageDownloaded(EventPackageType::Levels)) return BalanceResult::Invalid;
  if (const auto content = GetBytesFromLevelPack("balance")) return ApplyBalance(*content);
  RejectPack(EventPackageType::Levels, "balance");
  return BalanceResult::Invalid;
}

void ChainEvent::RejectBalance(ExceptionReason reason, std::string_view details) {
  ReportPackage(EventPackageType::Levels, reason, "balance", details);
  if (_module.Rules().RemovesInvalidBalance) RemovePackage(EventPackageType::Levels);
}

}  // namespace events
