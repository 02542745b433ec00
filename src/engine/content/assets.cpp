#include "engine/content/assets.h"

#include <malloc.h>

#include <map>
#include <set>

#include "base/runtime.h"
#include "engine/audio/sound.h"
#include "engine/content/content_package.h"
#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"
#include "engine/motion/routine.h"
#include "engine/scene/layout.h"
#include "engine/scene/layout_file.h"
#include "engine/text/font.h"

namespace engine {

namespace {
// The loaded assets of one type. The key consists of the asset's package and its full name. The value is null
// if the file is damaged.
template <class T>
using AssetMap = std::map<std::pair<const ContentPackage*, std::string>, std::unique_ptr<T>>;

bool IsUnused(const base::Tracked& asset) {
  return asset.GetControlBlock()->references == 1;
}
}  // namespace

struct Assets::Impl {
  explicit Impl(Engine& owner) : engine(owner) {}

  Engine& engine;
  std::map<std::string, std::string, std::less<>> texts;
  std::vector<std::unique_ptr<ContentPackage>> packages;
  int lastNumber = 0;  // the number of the last package that was opened after startup
  std::tuple<AssetMap<Picture>, AssetMap<Font>, AssetMap<Sound>> loadedAssets;
  std::vector<base::OwnedBytes> mappedFonts;
  std::set<std::string, std::less<>> reportedMissing;  // names that have already been reported
  // The parsed layout files that are still in use, by name.
  std::map<std::string, std::weak_ptr<const LayoutFile>, std::less<>> layoutFiles;

  template <class Content>
  ContentPackage* Open(std::string name, Content&& content, int number);
  // Returns the package that contains the asset, and the name of the asset in that package.
  std::pair<const ContentPackage*, std::string_view> FindPackageOf(std::string_view name) const;

  template <class T>
  T* Find(std::string_view name);
  void ReportMissing(std::string_view name);
  void Load(std::unique_ptr<Picture>& picture, const ContentPackage& package, std::string_view name) const {
    picture = package.MakePicture(name);
  }
  void Load(std::unique_ptr<Font>& font, const ContentPackage& package, std::string_view name) {
    const std::optional<base::OwnedBytes> file = package.ReadOrMap(name);
    if (!file) return;
    font = LoadFont(engine, name, *file);
    if (!file->mapping.empty()) mappedFonts.push_back(*file);
  }
  void Load(std::unique_ptr<Sound>& sound, const ContentPackage& package, std::string_view name) const {
    if (const auto bytes = package.Read(name)) sound = Sound::FromWav(*bytes, name);
  }

  template <class Change>
  void ChangeLoadedAssets(Change change) {
    std::apply([&](auto&... assetMaps) { (change(assetMaps), ...); }, loadedAssets);
    engine.GetRenderer().RequestRedraw();
  }
};

Assets::Assets(Engine& engine, const base::Path& folder) : _impl(std::make_unique<Impl>(engine)) {
  if (folder.empty()) return;
  std::set<base::Path> packageFiles;
  std::error_code error;
  for (const auto& entry : std::filesystem::directory_iterator(folder, error))
    if (entry.path().extension() == ".vdr") packageFiles.insert(entry.path());
  for (const base::Path& file : packageFiles)
    _impl->Open(file.string(), file, ContentPackage::ShippedPackage);
  if (packageFiles.empty()) base::LogError("Assets", "no packages in " + folder.string());
}

Assets::~Assets() = default;

// --- packages

template <class Content>
ContentPackage* Assets::Impl::Open(std::string name, Content&& content, int number) {
  auto package = ContentPackage::Open(engine, std::move(name), std::forward<Content>(content), number);
  return package ? packages.emplace_back(std::move(package)).get() : nullptr;
}

ContentPackage* Assets::Open(const base::Path& file) {
  return _impl->Open(file.string(), file, ++_impl->lastNumber);
}

ContentPackage* Assets::Open(std::string name, base::Bytes content) {
  return _impl->Open(std::move(name), std::move(content), ++_impl->lastNumber);
}

static Routine OpenAtEndOfNextFrame(Assets& assets, base::Path file,
                                    std::function<void(ContentPackage*)> whenDone) {
  co_await NextFrame();
  co_await EndOfFrame();
  RunSafely("Assets.OpenLater", [&] { whenDone(assets.Open(file)); });
}

base::Subscription Assets::OpenLater(base::Path file, std::function<void(ContentPackage*)> whenDone) {
  constexpr Component* NoOwner = nullptr;
  const RoutineHandle routine = _impl->engine.GetRoutines().Start(
      OpenAtEndOfNextFrame(*this, std::move(file), std::move(whenDone)), NoOwner);
  return base::Subscription([routine] { routine.Stop(); });
}

void Assets::Close(ContentPackage& package) {
  _impl->ChangeLoadedAssets([&](auto& assetMap) {
    std::erase_if(assetMap, [&](const auto& asset) { return asset.first.first == &package; });
  });
  std::erase_if(_impl->packages, [&](const auto& candidate) { return candidate.get() == &package; });
}

std::pair<const ContentPackage*, std::string_view> Assets::Impl::FindPackageOf(std::string_view name) const {
  const std::string_view prefix = PackPrefixOf(name);
  for (const auto& package : packages) {
    if (package->Prefix() != prefix) continue;
    const std::string_view nameInPackage = package->Find(name.substr(prefix.size()));
    if (!nameInPackage.empty()) return {package.get(), nameInPackage};
  }
  return {};
}

// --- loaded assets

template <class T>
T* Assets::Impl::Find(std::string_view name) {
  const auto [package, nameInPackage] = FindPackageOf(name);
  if (!package) {
    ReportMissing(name);
    return nullptr;
  }
  auto& assetMap = std::get<AssetMap<T>>(loadedAssets);
  const auto [entry, isNew] = assetMap.try_emplace({package, package->Prefix() + std::string(nameInPackage)});
  std::unique_ptr<T>& asset = entry->second;
  if (isNew) Load(asset, *package, nameInPackage);
  return asset.get();
}

void Assets::Impl::ReportMissing(std::string_view name) {
  const bool isFirstReport = !packages.empty() && reportedMissing.emplace(name).second;
  if (isFirstReport) base::LogWarning("Assets.Find", "asset not found: " + std::string(name));
}

template <>
Picture* Assets::Find<Picture>(std::string_view name) {
  return _impl->Find<Picture>(name);
}
template <>
Font* Assets::Find<Font>(std::string_view name) {
  return _impl->Find<Font>(name);
}
template <>
Sound* Assets::Find<Sound>(std::string_view name) {
  return _impl->Find<Sound>(name);
}

void Assets::Unload(std::string_view name) {
  _impl->ChangeLoadedAssets([&](auto& assetMap) {
    std::erase_if(assetMap, [&](const auto& asset) {
      return asset.first.second == name || asset.first.second == WithoutExtension(name);
    });
  });
}

namespace {
// Returns freed memory to the operating system after the player has moved to another screen. This takes a
// third of a frame, so it waits until the new screen has faded in.
Routine TrimHeapAfterTransition() {
  co_await Frames(60);
  malloc_trim(0);
}
}  // namespace

void Assets::FreeUnusedMemory() {
  const auto isUnused = [](const auto& asset) { return asset.second && IsUnused(*asset.second); };
  std::erase_if(std::get<AssetMap<Picture>>(_impl->loadedAssets), isUnused);
  std::erase_if(std::get<AssetMap<Sound>>(_impl->loadedAssets), isUnused);
  // Font files are mapped into memory. A leaderboard with names in many scripts loads 14 MB of them, so
  // release these pages.
  for (const base::OwnedBytes& font : _impl->mappedFonts) font.ReleasePages();
  _impl->engine.GetRoutines().Start(TrimHeapAfterTransition(), nullptr);
}

// --- files

std::optional<base::Bytes> Assets::Read(std::string_view name) const {
  const auto [package, nameInPackage] = _impl->FindPackageOf(name);
  return package ? package->Read(nameInPackage) : std::nullopt;
}

std::optional<std::string> Assets::ReadText(std::string_view name) const {
  if (const auto own = _impl->texts.find(name); own != _impl->texts.end()) return own->second;
  const std::optional<base::Bytes> bytes = Read(name);
  return bytes ? std::optional(std::string(bytes->begin(), bytes->end())) : std::nullopt;
}

std::shared_ptr<const LayoutFile> Assets::LoadLayoutFile(std::string_view name) {
  auto& files = _impl->layoutFiles;
  if (const auto known = files.find(name); known != files.end())
    if (auto file = known->second.lock()) return file;
  std::optional<std::string> text = ReadText(name);
  if (!text) throw LayoutError(std::string(name) + ".xml: no such file");
  auto file = LayoutFile::Parse(_impl->engine, std::string(name), std::move(*text));
  std::erase_if(files, [](const auto& entry) { return entry.second.expired(); });
  files.insert_or_assign(std::string(name), file);
  return file;
}

void Assets::AddText(std::string name, std::string text) {
  _impl->texts[std::move(name)] = std::move(text);
}

std::vector<std::string> Assets::FindNames(std::string_view folder) const {
  std::set<std::string> names;
  for (const auto& [name, text] : _impl->texts)
    if (name.starts_with(folder)) names.insert(name);
  for (const auto& package : _impl->packages) {
    if (package->Prefix() != PackPrefixOf(folder)) continue;
    for (const std::string& nameInPackage : package->Names()) {
      const std::string name = package->Prefix() + nameInPackage;
      if (name.starts_with(folder)) names.insert(name);
    }
  }
  return {names.begin(), names.end()};
}

}  // namespace engine
