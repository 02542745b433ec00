#include "engine/content/assets.h"

#include <malloc.h>

#include <algorithm>
#include <iterator>
#include <map>
#include <set>

#include "base/runtime.h"
#include "base/scope.h"
#include "base/text.h"
#include "engine/audio/sound.h"
#include "engine/content/content_package.h"
#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"
#include "engine/motion/routine.h"
#include "engine/text/fonts.h"

namespace engine {

namespace {
// The loaded assets of one type. The key consists of the asset's package and its full name. The package is
// null for assets that the game has created itself. The value is null if the file is damaged.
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

  struct Request {
    base::Path file;
    std::function<void(ContentPackage*)> whenDone;
    std::uint32_t requestFrame;
    bool isWanted = true;
  };
  std::vector<std::shared_ptr<Request>> requests;
  base::Subscription frameEndingSubscription;

  template <class Content>
  ContentPackage* Open(std::string name, Content&& content, int number);
  // Returns the package that contains the asset, and the name of the asset in that package.
  std::pair<const ContentPackage*, std::string_view> FindPackageOf(std::string_view name) const;
  void OpenRequested();

  template <class T>
  T* Find(std::string_view name);
  template <class T>
  T* FindAddedAsset(std::string_view name);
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
  if (const auto fallbacks = ReadText("fonts/fallbacks"))
    SetFallbackFonts(engine, base::Split(*fallbacks, '\n'));
}

Assets::~Assets() = default;

// --- packages

template <class Content>
ContentPackage* Assets::Impl::Open(std::string name, Content&& content, int number) {
  auto package = std::make_unique<ContentPackage>(engine, std::move(name), number);
  if (!package->Open(std::forward<Content>(content))) return nullptr;
  return packages.emplace_back(std::move(package)).get();
}

ContentPackage* Assets::Open(const base::Path& file) {
  return _impl->Open(file.string(), file, ++_impl->lastNumber);
}

ContentPackage* Assets::Open(std::string name, base::Bytes content) {
  return _impl->Open(std::move(name), std::move(content), ++_impl->lastNumber);
}

base::Subscription Assets::OpenLater(base::Path file, std::function<void(ContentPackage*)> whenDone) {
  auto request = std::make_shared<Impl::Request>(
      Impl::Request{std::move(file), std::move(whenDone), _impl->engine.FrameNumber()});
  _impl->requests.push_back(request);
  if (!_impl->frameEndingSubscription)
    _impl->frameEndingSubscription =
        _impl->engine.FrameEnding.Subscribe(base::CatchExceptions([this] { _impl->OpenRequested(); }));
  return base::Subscription([request] { request->isWanted = false; });
}

void Assets::Impl::OpenRequested() {
  const auto isDue = [&](const auto& request) { return request->requestFrame != engine.FrameNumber(); };
  std::vector<std::shared_ptr<Request>> dueRequests;
  std::ranges::copy_if(requests, std::back_inserter(dueRequests), isDue);
  std::erase_if(requests, isDue);
  for (const auto& request : dueRequests) {
    if (!request->isWanted) continue;
    RunSafely("Assets.OpenLater", [&] {
      ContentPackage* package = engine.GetAssets().Open(request->file);
      request->whenDone(package);
    });
  }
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
T* Assets::Impl::FindAddedAsset(std::string_view name) {
  const auto& assetMap = std::get<AssetMap<T>>(loadedAssets);
  for (const std::string_view candidate : {name, WithoutExtension(name)})
    if (const auto found = assetMap.find({nullptr, std::string(candidate)}); found != assetMap.end())
      return found->second.get();
  return nullptr;
}

template <class T>
T* Assets::Impl::Find(std::string_view name) {
  if (T* addedAsset = FindAddedAsset<T>(name)) return addedAsset;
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

Picture* Assets::AddPicture(std::string name, std::span<const std::uint8_t> pngOrJpeg) {
  std::unique_ptr<Picture> picture =
      DecodePicture(_impl->engine, {pngOrJpeg.begin(), pngOrJpeg.end()}, name, {.scale = 1});
  if (!picture) return nullptr;
  auto& entry = std::get<AssetMap<Picture>>(_impl->loadedAssets)[{nullptr, std::move(name)}];
  entry = std::move(picture);
  return entry.get();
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

void Assets::UnloadUnused() {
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
