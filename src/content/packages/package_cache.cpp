#include "content/packages/package_cache.h"

#include <algorithm>

namespace content {

namespace {
PackageCache::Filter PackageNamed(std::string_view name) {
  return [name = std::string(name)](const CachedPackage& each) { return each.Name == name; };
}

void PutPackage(std::vector<CachedPackage>& list, const CachedPackage& package) {
  const auto same = std::ranges::find(list, package.Name, &CachedPackage::Name);
  if (same == list.end())
    list.push_back(package);
  else
    *same = package;
}

// Removes the matching packages from the list and returns them.
std::vector<CachedPackage> TakePackages(std::vector<CachedPackage>& list, const PackageCache::Filter& which) {
  std::vector<CachedPackage> taken;
  std::ranges::copy_if(list, std::back_inserter(taken), which);
  std::erase_if(list, which);
  return taken;
}
}  // namespace

std::string DefaultStagedName(const CachedPackage& package) {
  std::string version = package.Version;
  const auto isInvalid = [](unsigned char c) {
    return c < ' ' || c == 0x7F || c == ':' || c == '/' || c == '\\';
  };
  std::ranges::replace_if(version, isInvalid, '_');
  return package.Name + "_" + version;
}

PackageCache::PackageCache(Settings settings, const PackageRegistry& stored)
    : _settings(std::move(settings)) {
  for (const CachedPackage& package : stored.Current) PutPackage(_registry.Current, package);
  for (const CachedPackage& package : stored.Staged) PutPackage(_registry.Staged, package);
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

base::Path PackageCache::StagedPathOf(const CachedPackage& package) const {
  return PathOf(package.Name).empty() ? base::Path() : PathOf(_settings.StagedName(package));
}

// --- adding

bool PackageCache::Save(const CachedPackage& package, std::span<const std::uint8_t> content) {
  const base::Path file = PathOf(package.Name);
  if (file.empty() || !base::WriteFileSafely(file, content)) return Fail(Step::Write, package, file);
  Register(package);
  Changed.Invoke();
  return true;
}

bool PackageCache::Stage(const CachedPackage& package, std::span<const std::uint8_t> content) {
  const base::Path file = StagedPathOf(package);
  if (file.empty() || !base::WriteFileSafely(file, content)) return Fail(Step::Stage, package, file);
  return StageDownloaded(package);
}

bool PackageCache::SaveDownloaded(const CachedPackage& package) {
  if (!ReplaceByStaged(package)) return Fail(Step::Write, package, StagedPathOf(package));
  Changed.Invoke();
  return true;
}

bool PackageCache::StageDownloaded(const CachedPackage& package) {
  const base::Path file = StagedPathOf(package);
  if (!base::FileExists(file)) return Fail(Step::Stage, package, file);
  DropStaged(PackageNamed(package.Name), file);
  _registry.Staged.push_back(package);
  Changed.Invoke();
  return true;
}

bool PackageCache::ReplaceByStaged(const CachedPackage& package) {
  const base::Path from = StagedPathOf(package);
  const base::Path to = PathOf(package.Name);
  if (!base::FileExists(from) || !base::MakeFolder(to.parent_path()) || !base::MoveFileOver(from, to))
    return false;
  Register(package);
  return true;
}

void PackageCache::Register(const CachedPackage& package) {
  PutPackage(_registry.Current, package);
  DropStaged(PackageNamed(package.Name));
}

void PackageCache::ApplyUpdates(const Filter& which) {
  const std::size_t waiting = _registry.Staged.size();
  for (const CachedPackage& package : std::vector(_registry.Staged)) {
    if ((which && !which(package)) || ReplaceByStaged(package)) continue;
    if (base::FileExists(StagedPathOf(package))) Fail(Step::Apply, package, StagedPathOf(package));
    if (!_settings.KeepsFailedUpdates) DropStaged(PackageNamed(package.Name));
  }
  if (_registry.Staged.size() != waiting) Changed.Invoke();
}

// --- removing

void PackageCache::Remove(std::string_view name) {
  RemoveIf(PackageNamed(name));
}

void PackageCache::RemoveIf(const Filter& isUnused) {
  for (const CachedPackage& package : TakePackages(_registry.Current, isUnused))
    if (const base::Path file = PathOf(package.Name); !file.empty() && !base::DeleteFile(file))
      Fail(Step::Delete, package, file);
  DropStaged(isUnused);
  Changed.Invoke();
}

void PackageCache::RemoveStaged(std::string_view name) {
  DropStaged(PackageNamed(name));
  Changed.Invoke();
}

void PackageCache::DropStaged(const Filter& which, const base::Path& butFile) {
  for (const CachedPackage& package : TakePackages(_registry.Staged, which))
    if (const base::Path file = StagedPathOf(package);
        !file.empty() && file != butFile && !base::DeleteFile(file))
      Fail(Step::Delete, package, file);
}

bool PackageCache::Fail(Step step, const CachedPackage& package, const base::Path& file) const {
  Failed.Invoke(step, package, file);
  return false;
}

}  // namespace content
