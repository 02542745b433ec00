// Downloads and validates all packages of a contest event. Invalid packages are deleted, and downloaded again
// in the next session.
#pragma once

#include "features/events/content/package_store.h"

namespace events {

class CommonEventPackagesController {
 public:
  // An additional check of several packages together. Validate() is called once, after each package in
  // `Types` has passed its own check.
  struct CrossValidator {
    std::vector<EventPackageType> Types;
    std::function<bool()> Validate;
  };
  // Errors that have occurred so far. They are never reset.
  struct Errors {
    bool IsOffline = false;
    bool IsDiskFull = false;
    bool HasOtherError = false;
    bool HasInvalidPackage = false;
    bool HasInconsistentPackages = false;
  };

  CommonEventPackagesController(PackageStore& store, AnalyticsEventMeta meta,
                                std::span<const MasterConfigEventPackage> packages,
                                std::function<bool(const MasterConfigEventPackage&)> validate);
  void AddCrossValidator(CrossValidator validator) { _crossChecks.push_back({std::move(validator), {}}); }

  void StartDownload();  // skips packages that are already downloaded or requested
  void StopDownload();
  void RestartDownload();
  void AllowValidations();

  bool IsDownloaded(EventPackageType type) const;
  bool IsValid(EventPackageType type) const;
  bool IsAllDownloadRequestFinished() const;
  bool IsAllDownloaded() const;
  bool IsAllValid() const;
  // Returns the names that analytics uses, such as "banner_downloaded", "res_downloaded" and "banner_valid".
  // If all packages are ready, returns "all_downloaded" or "all_valid" instead.
  std::vector<std::string> ListReadyPackages() const;
  const Errors& GetErrors() const { return _errors; }

  base::Signal<EventPackageType> PackageDownloaded;
  base::Signal<EventPackageType> PackageValidated;
  base::Signal<PackageCallbackReason> DownloadFailReceived;
  base::Signal<> ValidationFailReceived;  // also raised when a cross validator fails

 private:
  enum class FileState {  // in the order in which they are reached; Failed can be followed by Downloaded
    NotRequested,
    Downloading,
    Failed,  // the store tries again in the next session
    Downloaded,
    Valid
  };
  struct File {
    MasterConfigEventPackage package;
    FileState state = FileState::NotRequested;
  };
  struct CrossCheck {
    CrossValidator validator;
    std::optional<bool> isValid;
  };
  const File* Find(EventPackageType type) const;
  void Request(File& file, DownloadOptions options = {});
  void OnDownloadEnded(File& file, PackageCallbackReason result);
  void RecordError(PackageCallbackReason downloadResult);
  void TryValidate(File& file);
  void TryCrossValidate();

  PackageStore& _store;
  AnalyticsEventMeta _meta;
  std::function<bool(const MasterConfigEventPackage&)> _validate;
  std::vector<File> _files;
  std::vector<CrossCheck> _crossChecks;
  bool _isValidationAllowed = false;
  bool _isStopped = false;
  Errors _errors;
  base::Scope _scope;
};

}  // namespace events
