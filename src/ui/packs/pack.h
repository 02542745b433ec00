// A pack is a package of layouts, pictures, strings and data that the game downloads. It can add strings,
// colours, sounds and windows to the game, but not replace the game's own. The pack stays open as long as
// this object exists. See assets/served/README.md for how to write a pack.
//
//   _pack = Pack::Mount(engine, file);
//   const auto data = _pack ? _pack->Record<RaceData>("RaceData") : std::nullopt;
//   if (!data || !_pack->AddColours() || !_pack->AddWindows(windows)) return FetchAgain();
//   _pack->Layout("layouts/banner").Make(strip);
//
// If something is missing or damaged, functions return an empty result. Destroy the nodes made from a pack
// together with it, because closing it frees its pictures.
#pragma once

#include <memory>
#include <optional>

#include "engine/content/assets.h"
#include "engine/scene/layout.h"
#include "ui/texts/localization_files.h"

namespace ui {

class IThemeProvider;
class UiSceneSettings;
class WindowsManager;

class Pack {
 public:
  // Opens a pack. Returns null if it isn't valid. The file can be replaced on the disk while the pack is
  // open.
  static std::unique_ptr<Pack> Mount(engine::Engine& engine, const base::Path& file);
  static std::unique_ptr<Pack> Mount(engine::Engine& engine, std::string name, base::Bytes content);
  // Takes over a package that is already open. The destructor closes it.
  Pack(engine::Engine& engine, engine::ContentPackage& package);
  ~Pack();
  Pack(const Pack&) = delete;

  // --- reading contents
  //
  // Names can be relative to the pack ("layouts/banner") or include its prefix. Extensions are ignored.

  std::string NameOf(std::string_view name) const;  // with the pack's prefix, as images and layouts need it
  bool Has(std::string_view name) const;
  std::vector<std::string> Names() const;
  // Returns the name of the first item of this type, or an empty string if there is none.
  std::string FindFirstOfType(std::string_view type) const;
  std::optional<std::string> ReadText(std::string_view name) const;

  template <class T>
  std::optional<T> Record(std::string_view name) const;
  template <class T>
  std::optional<T> FirstRecord() const {
    return Record<T>(FindFirstOfType(T::RecordName));
  }

  engine::Template Layout(std::string_view name) const { return engine::Template(NameOf(name)); }
  // Returns whether the layout can be built and contains a T. Call AddColours first if the layout uses the
  // pack's colours.
  template <class T>
  bool HasLayout(std::string_view name) const {
    const std::unique_ptr<engine::Node> node = TryBuildLayout(name);
    return node && node->GetInChildren<T>();
  }
  bool AreLayoutsValid() const;  // whether all layouts below "layouts/" can be built

  // --- adding contents to the running game
  //
  // The Add functions return false and add nothing if the contents are missing or damaged. Calling them again
  // has no effect.

  // Registers the strings in LocalizationController under this `type` and `name`. Returns false if these are
  // already in use.
  bool AddTexts(std::string type, std::string name = "main", int priority = 0);
  // Makes the colours available in ThemeManager, and as "./key" in the layouts of this pack.
  bool AddColours();
  bool AddSounds(std::string_view idSuffix = {});  // "_12" turns the id "jump" into "jump_12"
  // Can be called for several managers.
  bool AddWindows(WindowsManager& manager);

  // For code that uses the contents itself instead of adding them to the game. The result is empty or null if
  // the contents are missing or damaged.
  std::optional<LocalizationTextFiles> Texts() const;  // valid as long as the pack exists
  IThemeProvider* Colours();                           // in the current theme; doesn't need AddColours
  UiSceneSettings* Windows();

 private:
  struct LoadedContents;
  std::string_view WithoutPrefix(std::string_view name) const;
  bool ReadRecord(std::string_view name, std::string_view rootElement,
                  void (*describe)(void*, engine::Fields&), void* record) const;
  std::unique_ptr<engine::Node> TryBuildLayout(std::string_view name) const;

  engine::Engine& _engine;
  base::Ref<engine::ContentPackage> _package;
  std::unique_ptr<LoadedContents> _loaded;
};

template <class T>
std::optional<T> Pack::Record(std::string_view name) const {
  T record;
  const auto describe = [](void* untypedRecord, engine::Fields& fields) {
    static_cast<T*>(untypedRecord)->Describe(fields);
  };
  return ReadRecord(name, T::RecordName, describe, &record) ? std::optional(std::move(record)) : std::nullopt;
}

}  // namespace ui
