#include "engine/content/assets.h"

#include <map>
#include <set>

#include "base/runtime.h"
#include "base/text.h"
#include "engine/audio/sound.h"
#include "engine/content/package_file.h"
#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"
#include "engine/text/font.h"

namespace engine {

namespace {
// By the package that they came from and their name there. What the game made itself, or kept from a package
// that is closed, has none. Empty where the file was damaged.
template <class T>
using Shelf = std::map<std::pair<const PackageFile*, std::string>, std::unique_ptr<T>>;

bool IsUnused(const base::Tracked& thing) {
  return thing.GetLink()->references == 1;
}
}  // namespace

struct Assets::Impl {
  explicit Impl(Engine& owner) : engine(owner) {}

  Engine& engine;
  std::map<std::string, std::string, std::less<>> texts;
  std::vector<std::unique_ptr<PackageFile>> packages;  // the newest first
  std::tuple<Shelf<Picture>, Shelf<Font>, Shelf<Sound>> loaded;
  std::set<std::string, std::less<>> missing;  // what has been reported

  struct Request {
    base::Path file;
    std::function<void(ContentPackage*)> whenDone;
    std::uint32_t frame;
    bool isWanted = true;
  };
  std::vector<std::shared_ptr<Request>> requests;
  base::Subscription frameEnding;

  template <class Content>
  ContentPackage* Open(std::string name, Content&& content);
  void OpenRequested();

  template <class T>
  T* Find(std::string_view name, const ContentPackage* onlyIn);
  template <class T>
  T* FindOwn(std::string_view name);
  std::unique_ptr<Picture> MakePicture(std::span<const std::uint8_t> file, std::string_view name,
                                       const PictureSettings& settings) const;
  void Load(std::unique_ptr<Picture>& to, const PackageFile& package, const std::string& name,
            base::Bytes bytes) const {
    to = MakePicture(bytes, name, package.SettingsOf(name));
  }
  void Load(std::unique_ptr<Font>& to, const PackageFile&, const std::string& name, base::Bytes bytes) const {
    to = LoadFont(engine, name, std::move(bytes));
  }
  void Load(std::unique_ptr<Sound>& to, const PackageFile&, const std::string& name,
            base::Bytes bytes) const {
    to = Sound::FromWav(bytes, name);
  }

  template <class Change>
  void ChangeLoaded(Change change) {
    std::apply([&](auto&... shelves) { (change(shelves), ...); }, loaded);
    engine.GetRenderer().MarkChanged();
  }
};

Assets::Assets(Engine& engine, const base::Path& folder) : _impl(std::make_unique<Impl>(engine)) {
  if (folder.empty()) return;
  std::set<base::Path> files;
  std::error_code error;
  for (const auto& entry : std::filesystem::directory_iterator(folder, error))
    if (entry.path().extension() == ".vdr") files.insert(entry.path());
  for (const base::Path& file : files) Open(file);
  if (files.empty()) base::LogError("Assets", "no packages in " + folder.string());
  if (const auto fallbacks = ReadText("fonts/fallbacks")) SetFallbackFonts(engine, base::Split(*fallbacks, '\n'));
}

Assets::~Assets() = default;

// --- packages

template <class Content>
ContentPackage* Assets::Impl::Open(std::string name, Content&& content) {
  auto package = std::make_unique<PackageFile>(engine, std::move(name));
  if (!package->Open(std::forward<Content>(content))) return nullptr;
  return packages.insert(packages.begin(), std::move(package))->get();
}

ContentPackage* Assets::Open(const base::Path& file) {
  std::error_code error;
  const base::Path whole = std::filesystem::weakly_canonical(file, error);
  for (const auto& package : _impl->packages)
    if (package->Name() == whole) return package.get();
  return _impl->Open(whole.string(), whole);
}

ContentPackage* Assets::Open(std::string name, base::Bytes content) {
  return _impl->Open(std::move(name), std::move(content));
}

base::Subscription Assets::OpenLater(base::Path file, std::function<void(ContentPackage*)> whenDone) {
  auto request = std::make_shared<Impl::Request>(
      Impl::Request{std::move(file), std::move(whenDone), _impl->engine.FrameNumber()});
  _impl->requests.push_back(request);
  if (!_impl->frameEnding)
    _impl->frameEnding = _impl->engine.FrameEnding.Subscribe([this] { _impl->OpenRequested(); });
  return base::Subscription([request] { request->isWanted = false; });
}

void Assets::Impl::OpenRequested() {
  std::vector<std::shared_ptr<Request>> due;
  std::erase_if(requests, [&](const auto& request) {
    if (request->frame == engine.FrameNumber()) return false;
    due.push_back(request);
    return true;
  });
  for (const auto& request : due)
    if (request->isWanted)
      Guard("Assets.OpenLater", [&] { request->whenDone(engine.GetAssets().Open(request->file)); });
}

void Assets::Close(ContentPackage& package, KeepLoaded keep) {
  _impl->ChangeLoaded([&](auto& shelf) {
    for (auto place = shelf.begin(); place != shelf.end();) {
      const auto thing = place++;
      if (thing->first.first != &package) continue;
      auto node = shelf.extract(thing);
      node.key().first = nullptr;
      if (keep == KeepLoaded::Yes && node.mapped()) shelf.insert(std::move(node));
    }
  });
  std::erase_if(_impl->packages, [&](const auto& each) { return each.get() == &package; });
}

// --- things

template <class T>
T* Assets::Impl::FindOwn(std::string_view name) {
  const auto& shelf = std::get<Shelf<T>>(loaded);
  for (const std::string_view each : {name, WithoutExtension(name)})
    if (const auto found = shelf.find({nullptr, std::string(each)}); found != shelf.end())
      return found->second.get();
  return nullptr;
}

template <class T>
T* Assets::Impl::Find(std::string_view name, const ContentPackage* onlyIn) {
  if (T* own = onlyIn ? nullptr : FindOwn<T>(name)) return own;
  for (const auto& package : packages) {
    if (onlyIn && package.get() != onlyIn) continue;
    const std::string known(package->Find(name));
    if (known.empty()) continue;
    const auto [thing, isNew] = std::get<Shelf<T>>(loaded).try_emplace({package.get(), known});
    if (!isNew) return thing->second.get();
    if (auto bytes = package->Read(known)) Load(thing->second, *package, known, std::move(*bytes));
    return thing->second.get();
  }
  if (!packages.empty() && missing.emplace(name).second)
    base::LogWarning("Assets.Find", "there is no " + std::string(name));
  return nullptr;
}

template <>
Picture* Assets::Find<Picture>(std::string_view name, const ContentPackage* onlyIn) {
  return _impl->Find<Picture>(name, onlyIn);
}
template <>
Font* Assets::Find<Font>(std::string_view name, const ContentPackage* onlyIn) {
  return _impl->Find<Font>(name, onlyIn);
}
template <>
Sound* Assets::Find<Sound>(std::string_view name, const ContentPackage* onlyIn) {
  return _impl->Find<Sound>(name, onlyIn);
}

std::unique_ptr<Picture> Assets::Impl::MakePicture(std::span<const std::uint8_t> file, std::string_view name,
                                                   const PictureSettings& settings) const {
  std::optional<Bitmap> bitmap = DecodeBitmap(file);
  if (!bitmap) {
    base::LogError("Assets.Find", "damaged picture: " + std::string(name));
    return nullptr;
  }
  const base::Rect all{0, 0, static_cast<float>(bitmap->width), static_cast<float>(bitmap->height)};
  auto picture = std::make_unique<Picture>(engine.GetRenderer().MakeTexture(std::move(*bitmap)), all);
  const auto& [left, right, top, bottom] = settings.border;
  picture->border = {left * settings.scale, right * settings.scale, top * settings.scale,
                     bottom * settings.scale};
  picture->pivot = settings.pivot;
  picture->pixelsPerUnit = 100 * settings.scale;
  return picture;
}

Picture* Assets::AddPicture(std::string name, std::span<const std::uint8_t> pngOrJpeg) {
  std::unique_ptr<Picture> picture = _impl->MakePicture(pngOrJpeg, name, {.scale = 1});
  if (!picture) return nullptr;
  auto& place = std::get<Shelf<Picture>>(_impl->loaded)[{nullptr, std::move(name)}];
  place = std::move(picture);
  return place.get();
}

void Assets::Unload(std::string_view name) {
  _impl->ChangeLoaded([&](auto& shelf) {
    std::erase_if(shelf, [&](const auto& thing) {
      return thing.first.second == name || thing.first.second == WithoutExtension(name);
    });
  });
}

void Assets::UnloadUnused() {
  const auto isUnused = [](const auto& thing) { return thing.second && IsUnused(*thing.second); };
  std::erase_if(std::get<Shelf<Picture>>(_impl->loaded), isUnused);
  std::erase_if(std::get<Shelf<Sound>>(_impl->loaded), isUnused);
}

// --- files

std::optional<base::Bytes> Assets::Read(std::string_view name) const {
  for (const auto& package : _impl->packages)
    if (package->Has(name)) return package->Read(name);
  return std::nullopt;
}

std::optional<std::string> Assets::ReadText(std::string_view name) const {
  if (const auto own = _impl->texts.find(name); own != _impl->texts.end()) return own->second;
  const std::optional<base::Bytes> bytes = Read(name);
  return bytes ? std::optional(std::string(bytes->begin(), bytes->end())) : std::nullopt;
}

void Assets::AddText(std::string name, std::string text) {
  _impl->texts[std::move(name)] = std::move(text);
}

std::vector<std::string> Assets::NamesBelow(std::string_view folder) const {
  std::set<std::string> names;
  for (const auto& [name, text] : _impl->texts) 
    if (name.starts_with(folder)) names.insert(name);
  for (const auto& package : _impl->packages)
    for (std::string& name : package->Names())
      if (name.starts_with(folder)) names.insert(std::move(name));
  return {names.begin(), names.end()};
}

}  // namespace engine
