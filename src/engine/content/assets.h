// Everything that is loaded by name: pictures, layouts, records, texts, sounds, fonts. Names are those of
// the files in assets/ without their extensions, such as "layouts/game/cell"; pictures leave out that
// folder's name, too: "icons/star".
//
//   Picture* star = engine.GetAssets().Find<Picture>("icons/star");   // none, and a log line, when damaged
//
// They come from content packages. The shipped ones are open from the start; one that is opened later is
// asked first. An extension in an asked name, such as ".asset", is ignored.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/files.h"
#include "base/ref.h"
#include "engine/engine.h"
#include "engine/scene/fields.h"

namespace engine {

class Font;
class Picture;
class Sound;

// One package file with its list of names.
class ContentPackage : public base::Tracked {
 public:
  virtual ~ContentPackage() = default;
  virtual std::vector<std::string> Names() const = 0;
  virtual std::optional<base::Bytes> Read(std::string_view name) const = 0;
  virtual bool Has(std::string_view name) const = 0;
  // The first thing of a kind: "Picture", "Sound", "Font", a record's name, or a component type that stands
  // at the root of a layout, itself or derived. Empty when there is none.
  virtual std::string FirstOf(std::string_view type) const = 0;
};

enum class KeepLoaded { Yes, No };

class Assets {
 public:
  explicit Assets(Engine& engine, const base::Path& folder);
  ~Assets();

  // The same file opened twice is one package. None when damaged, with a log line.
  ContentPackage* Open(const base::Path& file);
  ContentPackage* Open(std::string name, base::Bytes content);  // `name` is for the log
  // Opens it in a later frame and answers then; not at all when the subscription has ended.
  [[nodiscard]] base::Subscription OpenLater(base::Path file, std::function<void(ContentPackage*)> whenDone);
  // What was loaded from it goes too, or stays until it is unloaded by its name.
  void Close(ContentPackage& package, KeepLoaded keep = KeepLoaded::No);

  // Picture, Font, Sound. Loaded once; the reference ends when it is unloaded. None when there is no such
  // thing or it is damaged, with one log line.
  template <class T>
  T* Find(std::string_view name, const ContentPackage* onlyIn = nullptr);
  std::optional<base::Bytes> Read(std::string_view name) const;
  std::optional<std::string> ReadText(std::string_view name) const;
  // A text of the game's own making, found before those of all packages.
  void AddText(std::string name, std::string text);
  std::vector<std::string> NamesBelow(std::string_view folder) const;  // "layouts/"

  // A picture of the game's own making or from a download, in place of an older one of that name; none when
  // damaged or too large.
  Picture* AddPicture(std::string name, std::span<const std::uint8_t> pngOrJpeg);
  void Unload(std::string_view name);
  void UnloadUnused();  // pictures and sounds that nobody refers to

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

template <>
Picture* Assets::Find<Picture>(std::string_view name, const ContentPackage* onlyIn);
template <>
Font* Assets::Find<Font>(std::string_view name, const ContentPackage* onlyIn);
template <>
Sound* Assets::Find<Sound>(std::string_view name, const ContentPackage* onlyIn);

template <class T>
T* Asset<T>::Get() const {
  if (!_loaded && !_name.empty()) _loaded = Engine::Current().GetAssets().Find<T>(_name);
  return _loaded.Get();
}

}  // namespace engine
