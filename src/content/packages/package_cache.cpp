/*
 * Keeps the files in the folder in step with the registry's Current and Staged lists. Saving and
 * staging put the file in place before they change the registry, while removing takes the entries
 * out first and then deletes their files. The private helpers change the registry without raising
 * Changed; the public methods do that at the end, so one call raises it at most once.
 */
#include "content/packages/package_cache.h"

#include <algorithm>

namespace content {

namespace {
// The filter owns a copy of the name, because the view may point into the very entry that is being
// erased.
PackageCache::Filter HasPackageName(std::string_view name) {
  return [name = std::string(name)](const CachedPackage& package) { return package.Name == name; };
}

void AddOrReplace(std::vector<CachedPackage>& list, const CachedPackage& package) {
  const auto existing = std::ranges::find(list, package.Name, &CachedPackage::Name);
  if (existing == list.end())
    list.push_back(package);
  else
    *existing = package;
}

// Removes the matching packages from the list and returns them.
std::vector<CachedPackage> ExtractPackages(std::vector<CachedPackage>& list,
                                           const PackageCache::Filter& filter) {
  // The filter runs twice for each package and must give the same answer both times. Otherwise, an
  // entry could be erased without being returned, and its file would stay in the folder.
  std::vector<CachedPackage> extracted;
  std::ranges::copy_if(list, std::back_inserter(extracted), filter);
  std::erase_if(list, filter);
  return extracted;
}
}  // namespace

// Only the version is cleaned. The name keeps its slash, so "Banner/7" with version "1:2" becomes
// "Banner/7_1_2", in the same subfolder. Version "1/2" would give the same staged name.
std::string DefaultStagedName(const CachedPackage& package) {
  std::string version = package.Version;
  // Unsigned, so that the bytes of non-ASCII characters can't be negative and pass for control
  // characters.
  const auto isInvalid = [](unsigned char c) {
    return c < ' ' || c == 0x7F || c == ':' || c == '/' || c == '\\';
  };
  std::ranges::replace_if(version, isInvalid, '_');
  return package.Name + "_" + version;
}

PackageCache::PackageCache(Settings settings, const PackageRegistry& stored)
    : _settings(std::move(settings)) {
  for (const CachedPackage& package : stored.Current) AddOrReplace(_registry.Current, package);
  for (const CachedPackage& package : stored.Staged) AddOrReplace(_registry.Staged, package);
}

// --- queries

const CachedPackage* PackageCache::Find(std::string_view name) const {
  const auto found = std::ranges::find(_registry.Current, name, &CachedPackage::Name);
  return found != _registry.Current.end() && base::FileExists(PathOf(name)) ? &*found : nullptr;
}

const CachedPackage* PackageCache::FindStaged(std::string_view name) const {
  const auto found = std::ranges::find(_registry.Staged, name, &CachedPackage::Name);
  return found != _registry.Staged.end() && base::FileExists(StagedPathOf(*found)) ? &*found : nullptr;
}

base::Path PackageCache::PathOf(std::string_view name) const {
  return base::JoinPathSafely(_settings.Folder, name).value_or(base::Path());
}

// The name is checked on its own as well, because adding the version can hide a bad one: ".."
// leads out of the folder, but ".._1" is an ordinary file name.
base::Path PackageCache::StagedPathOf(const CachedPackage& package) const {
  return PathOf(package.Name).empty() ? base::Path() : PathOf(_settings.StagedName(package));
}

// --- adding

bool PackageCache::Save(const CachedPackage& package, std::span<const std::uint8_t> content) {
  const base::Path file = PathOf(package.Name);
  if (file.empty() || !base::WriteFileSafely(file, content)) return ReportFailure(Step::Write, package, file);
  Register(package);
  Changed.Invoke();
  return true;
}

bool PackageCache::Stage(const CachedPackage& package, std::span<const std::uint8_t> content) {
  const base::Path file = StagedPathOf(package);
  if (file.empty() || !base::WriteFileSafely(file, content)) return ReportFailure(Step::Stage, package, file);
  return StageDownloaded(package);
}

bool PackageCache::SaveDownloaded(const CachedPackage& package) {
  if (!InstallStaged(package)) return ReportFailure(Step::Write, package, StagedPathOf(package));
  Changed.Invoke();
  return true;
}

bool PackageCache::StageDownloaded(const CachedPackage& package) {
  const base::Path file = StagedPathOf(package);
  if (!base::FileExists(file)) return ReportFailure(Step::Stage, package, file);
  // The entry staged earlier may use the same path, for example if the same version is staged
  // again. Without the exclusion, the new file would be deleted along with the old entry.
  DeleteStaged(HasPackageName(package.Name), file);
  _registry.Staged.push_back(package);
  Changed.Invoke();
  return true;
}

bool PackageCache::InstallStaged(const CachedPackage& package) {
  const base::Path stagedFile = StagedPathOf(package);
  const base::Path currentFile = PathOf(package.Name);
  if (!base::FileExists(stagedFile)) return false;
  // A name such as "Banner/7" needs its subfolder before the file can be moved there.
  const bool isInstalled =
      base::MakeFolder(currentFile.parent_path()) && base::MoveFileOver(stagedFile, currentFile);
  if (!isInstalled) return false;
  Register(package);
  return true;
}

void PackageCache::Register(const CachedPackage& package) {
  AddOrReplace(_registry.Current, package);
  DeleteStaged(HasPackageName(package.Name));
}

void PackageCache::ApplyUpdates(const Filter& filter) {
  const std::size_t previousStagedCount = _registry.Staged.size();
  // Iterates over a copy, because installing or deleting a package erases entries from the staged
  // list.
  for (const CachedPackage& package : std::vector(_registry.Staged)) {
    const bool isSelected = !filter || filter(package);
    if (!isSelected) continue;
    const bool isInstalled = InstallStaged(package);
    if (isInstalled) continue;
    const base::Path stagedFile = StagedPathOf(package);
    // If the staged file is missing, there is nothing to install, so the entry is dropped or kept
    // without a report.
    if (base::FileExists(stagedFile)) ReportFailure(Step::Apply, package, stagedFile);
    if (!_settings.KeepsFailedUpdates) DeleteStaged(HasPackageName(package.Name));
  }
  // Installed and dropped packages shrink the list. With three staged, one installed and two kept,
  // the size goes from 3 to 2, and Changed is raised once for the whole batch.
  if (_registry.Staged.size() != previousStagedCount) Changed.Invoke();
}

// --- removing

void PackageCache::Remove(std::string_view name) {
  RemoveIf(HasPackageName(name));
}

// The filter is applied to both lists separately, so one that looks at the version can remove a
// staged package and keep the current one.
void PackageCache::RemoveIf(const Filter& isUnused) {
  for (const CachedPackage& package : ExtractPackages(_registry.Current, isUnused)) {
    const base::Path file = PathOf(package.Name);
    if (!file.empty() && !base::DeleteFile(file)) ReportFailure(Step::Delete, package, file);
  }
  DeleteStaged(isUnused);
  Changed.Invoke();
}

void PackageCache::RemoveStaged(std::string_view name) {
  DeleteStaged(HasPackageName(name));
  Changed.Invoke();
}

void PackageCache::DeleteStaged(const Filter& filter, const base::Path& excludedFile) {
  for (const CachedPackage& package : ExtractPackages(_registry.Staged, filter)) {
    const base::Path file = StagedPathOf(package);
    const bool mustDelete = !file.empty() && file != excludedFile;
    if (mustDelete && !base::DeleteFile(file)) ReportFailure(Step::Delete, package, file);
  }
}

bool PackageCache::ReportFailure(Step step, const CachedPackage& package, const base::Path& file) const {
  Failed.Invoke(step, package, file);
  return false;
}

}  // namespace content
