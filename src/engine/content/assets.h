// Loads pictures, layouts, settings, text, sounds and fonts by name. The name is the file's path below
// assets/, without the extension: "layouts/game/cell". For pictures, leave out the folder "pictures" as well:
// "icons/star".
//
//   Picture* star = engine.GetAssets().Find<Picture>("icons/star");   // null if it is missing or damaged
//
// Assets are stored in packages. The packages that ship with the game are always open. All others, such as
// downloaded ones, are opened and closed by ui/packs/pack.h. Their assets get a unique prefix, so that they
// can't replace other assets. If you ask for a name with an extension, such as ".asset", the extension is
// ignored.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/files.h"
#include "base/ref.h"
#include "engine/engine.h"
#include "engine/scene/fields.h"

namespace engine {

class ContentPackage;
class Font;
class LayoutFile;
class Picture;
class Sound;

class Assets {
 public:
  explicit Assets(Engine& engine, const base::Path& folder);
  ~Assets();

  // Opens a package, even if the same file is already open. If it is damaged, logs an error and returns null.
  ContentPackage* Open(const base::Path& file);
  ContentPackage* Open(std::string name, base::Bytes content);  // `name` is used in log entries
  // Opens the package in a later frame, then calls `whenDone`. Its argument is null if the package is
  // damaged. If the subscription ends before that, the package isn't opened.
  [[nodiscard]] base::Subscription OpenLater(base::Path file, std::function<void(ContentPackage*)> whenDone);
  void Close(ContentPackage& package);  // also unloads everything that was loaded from it

  // Returns a Picture, Font or Sound, and loads it on first use. When it is unloaded, all references to it
  // become empty. If it is missing or damaged, returns null and logs this once.
  template <class T>
  T* Find(std::string_view name);
  std::optional<base::Bytes> Read(std::string_view name) const;
  std::optional<std::string> ReadText(std::string_view name) const;
  // Loads a layout or settings file. While a loaded file is in use, further calls return the same object,
  // because many templates can refer to one file. Throws LayoutError if the file is missing or damaged.
  std::shared_ptr<const LayoutFile> LoadLayoutFile(std::string_view name);
  // For tests: adds a text file, which takes precedence over files in packages.
  void AddText(std::string name, std::string text);
  // Returns all names that start with `folder`, such as "layouts/".
  std::vector<std::string> FindNames(std::string_view folder) const;

  void Unload(std::string_view name);
  // Unloads the pictures and sounds that no Ref refers to, and releases the memory of font files, which are
  // read again when they are needed. A second later, returns freed memory to the operating system.
  void FreeUnusedMemory();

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
