/*
 * Takes each package of an event through download, its own check and the checks shared by several
 * packages. StartDownload requests the files and OnDownloadEnded records the results. TryValidate
 * acts once a file is downloaded and AllowValidations has been called, in whichever order these
 * happen. States and errors are updated before the matching signals are raised, so handlers see
 * the new values. Handlers and validators may stop the downloads, so _isStopped is read again
 * after such calls.
 */
#include "features/events/contests/contest_packages.h"

#include <algorithm>

namespace events {

CommonEventPackagesController::CommonEventPackagesController(
    PackageStore& store, AnalyticsEventMeta meta, std::span<const MasterConfigEventPackage> packages,
    std::function<bool(const MasterConfigEventPackage&)> validate)
    : _store(store), _meta(std::move(meta)), _validate(std::move(validate)) {
  // Keeps the first package of each type and drops duplicates. The list must not grow after this,
  // because the download callbacks hold references to its elements.
  for (const MasterConfigEventPackage& package : packages)
    if (!Find(package.PackageType)) _files.push_back({package});
}

// --- downloads

void CommonEventPackagesController::StartDownload() {
  _isStopped = false;
  for (File& file : _files) {
    if (_isStopped || file.state != FileState::NotRequested) continue;
    // Set before the request, so that a result delivered during the call isn't overwritten with
    // Downloading.
    file.state = FileState::Downloading;
    Request(file);
  }
}

void CommonEventPackagesController::StopDownload() {
  _isStopped = true;
  for (File& file : _files) {
    // Failed files are reset too, so that the next StartDownload requests them again. Downloaded
    // and valid files keep their state.
    if (file.state != FileState::Downloading && file.state != FileState::Failed) continue;
    file.state = FileState::NotRequested;
    _store.AbortDownloadPackage(file.package);
  }
}

void CommonEventPackagesController::RestartDownload() {
  StopDownload();
  StartDownload();
}

void CommonEventPackagesController::Request(File& file, DownloadOptions options) {
  // The callback uses this object and the file, so WhileAlive ties it to _scope, which ends with
  // the controller.
  const auto onEnded = [this, &file](PackageCallbackReason result) { OnDownloadEnded(file, result); };
  _store.RequestDownloadPackage(file.package, _scope.WhileAlive(onEnded), _meta, options);
}

void CommonEventPackagesController::OnDownloadEnded(File& file, PackageCallbackReason result) {
  if (result != PackageCallbackReason::Success) {
    file.state = FileState::Failed;
    RecordError(result);
    return DownloadFailReceived.Invoke(result);
  }
  file.state = FileState::Downloaded;
  PackageDownloaded.Invoke(file.package.PackageType);
  TryValidate(file);
}

void CommonEventPackagesController::RecordError(PackageCallbackReason downloadResult) {
  if (downloadResult == PackageCallbackReason::NoSpace)
    _errors.IsDiskFull = true;
  else if (downloadResult == PackageCallbackReason::NoInternet)
    _errors.IsOffline = true;
  else
    _errors.HasOtherError = true;
}

// --- validation

void CommonEventPackagesController::AllowValidations() {
  _isValidationAllowed = true;
  // Catches up with files downloaded before validation was allowed. Later ones are checked from
  // OnDownloadEnded.
  for (File& file : _files) TryValidate(file);
}

void CommonEventPackagesController::TryValidate(File& file) {
  if (_isStopped || !_isValidationAllowed || file.state != FileState::Downloaded) return;
  const bool isValid = _validate(file.package);
  if (isValid) file.state = FileState::Valid;
  // If _validate stopped the downloads, a valid result is kept but not announced, and an invalid
  // package stays Downloaded and isn't removed.
  if (_isStopped) return;
  if (isValid) {
    // Runs before the signal, so that a handler that calls IsAllValid gets the result of the cross
    // checks too.
    TryCrossValidate();
    return PackageValidated.Invoke(file.package.PackageType);
  }
  _store.RemovePackage(file.package);
  // Although a new request follows, the file stays Failed and not Downloading. It therefore counts
  // as ended in IsAllDownloadRequestFinished during this session.
  file.state = FileState::Failed;
  Request(file, {.WaitForNextSession = true});
  _errors.HasInvalidPackage = true;
  ValidationFailReceived.Invoke();
}

void CommonEventPackagesController::TryCrossValidate() {
  for (CrossCheck& crossCheck : _crossChecks) {
    // A failed result counts as checked too. With a check of Banner and Levels, Banner alone
    // doesn't start it, Levels passing later does, and Localization passing after that doesn't
    // repeat it.
    const bool wasChecked = crossCheck.isValid.has_value();
    const bool canCheck =
        std::ranges::all_of(crossCheck.validator.Types, [this](auto type) { return IsValid(type); });
    if (wasChecked || !canCheck) continue;
    crossCheck.isValid = crossCheck.validator.Validate();
    if (*crossCheck.isValid) continue;
    _errors.HasInconsistentPackages = true;
    ValidationFailReceived.Invoke();
  }
}

// --- state of the packages

const CommonEventPackagesController::File* CommonEventPackagesController::Find(EventPackageType type) const {
  const auto found =
      std::ranges::find(_files, type, [](const File& file) { return file.package.PackageType; });
  return found == _files.end() ? nullptr : &*found;
}

bool CommonEventPackagesController::IsDownloaded(EventPackageType type) const {
  const File* file = Find(type);
  return file && file->state >= FileState::Downloaded;
}

bool CommonEventPackagesController::IsValid(EventPackageType type) const {
  const File* file = Find(type);
  return file && file->state == FileState::Valid;
}

std::vector<std::string> CommonEventPackagesController::ListReadyPackages() const {
  constexpr std::pair<EventPackageType, const char*> PackageNames[]{{EventPackageType::Banner, "banner"},
                                                                    {EventPackageType::Resources, "res"},
                                                                    {EventPackageType::Levels, "levels"},
                                                                    {EventPackageType::Localization, "loc"}};
  std::vector<std::string> readyPackages;
  const auto addPackages = [&](const std::string& suffix, bool areAllReady, const auto& isReady) {
    if (areAllReady) return readyPackages.push_back("all" + suffix);
    for (const auto& [type, name] : PackageNames)
      if (isReady(type)) readyPackages.push_back(name + suffix);
  };
  addPackages("_downloaded", IsAllDownloaded(), [this](EventPackageType type) { return IsDownloaded(type); });
  addPackages("_valid", IsAllValid(), [this](EventPackageType type) { return IsValid(type); });
  return readyPackages;
}

// Relies on the order of FileState. One Failed and one Valid file give true here but false in
// IsAllDownloaded. With no files, both return true.
bool CommonEventPackagesController::IsAllDownloadRequestFinished() const {
  return std::ranges::all_of(_files, [](const File& file) { return file.state >= FileState::Failed; });
}

bool CommonEventPackagesController::IsAllDownloaded() const {
  return std::ranges::all_of(_files, [](const File& file) { return file.state >= FileState::Downloaded; });
}

// A cross check that hasn't run holds no value, which doesn't equal true, so the packages aren't
// all valid yet.
bool CommonEventPackagesController::IsAllValid() const {
  return std::ranges::all_of(_files, [](const File& file) { return file.state == FileState::Valid; }) &&
         std::ranges::all_of(_crossChecks, [](const CrossCheck& check) { return check.isValid == true; });
}

}  // namespace events
