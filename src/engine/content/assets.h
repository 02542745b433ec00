// Everything that is loaded by name: pictures, layouts, records, texts, sounds, fonts. Names are those of
// the files in assets/ without their extensions, such as "layouts/game/cell"; pictures leave out that
// folder's name, too: "icons/star".
//
//   Picture* star = engine.GetAssets().Find<Picture>("icons/star");   // none, and a log line, when damaged
//
// They come from content packages. The shipped ones are open from the start. The things of one that is opened
// later have its prefix before their names, so it can replace nothing; ui/packs/pack.h owns such a package.
// An extension in an asked name, such as ".asset", is ignored.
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

// One package file with its list of names, which are without the prefix here.
class ContentPackage : public base::Tracked {
 public:
  virtual ~ContentPackage() = default;
  // Counts up from 1 with every one that is opened; 0 for the shipped ones.
  virtual int Number() const = 0;
  virtual const std::string& Prefix() const = 0;  // "packs/3/", never used again; empty for the shipped ones
  virtual const std::string& Tag() const = 0;     // of its content, see base::TagOf
  virtual std::vector<std::string> Names() const = 0;
  virtual std::optional<base::Bytes> Read(std::string_view name) const = 0;
  virtual bool Has(std::string_view name) const = 0;
  // The first thing of a kind: "Picture", "Sound", "Font", a record's name, or a component type that stands
  // at the root of a layout, itself or derived. Empty when there is none.
  virtual std::string FirstOf(std::string_view type) const = 0;
  // The caller's own, which outlives the package. None when it is missing or damaged.
  virtual std::unique_ptr<Picture> MakePicture(std::string_view name) const = 0;
};

// Of the package that a name lies in; empty for the names of shipped things.
std::string_view PackPrefixOf(std::string_view name);

class Assets {
 public:
  explicit Assets(Engine& engine, const base::Path& folder);
  ~Assets();

  // Each call opens one more. None when damaged, with a log line.
  ContentPackage* Open(const base::Path& file);
  ContentPackage* Open(std::string name, base::Bytes content);  // `name` is for the log
  // Opens it in a later frame and answers then; not at all when the subscription has ended.
  [[nodiscard]] base::Subscription OpenLater(base::Path file, std::function<void(ContentPackage*)> whenDone);
  void Close(ContentPackage& package);  // what was loaded from it goes too

  // Picture, Font, Sound. Loaded once; the reference ends when it is unloaded. None when there is no such
  // thing or it is damaged, with one log line.
  template <class T>
  T* Find(std::string_view name);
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
Picture* Assets::Find<Picture>(std::string_view name);
template <>
Font* Assets::Find<Font>(std::string_view name);
template <>
Sound* Assets::Find<Sound>(std::string_view name);

template <class T>
T* Asset<T>::Get() const {
  if (!_loaded && !_name.empty()) _loaded = Engine::Current().GetAssets().Find<T>(_name);
  return _loaded.Get();
}

}  // namespace engine
