// An opened pack: a package of layouts, pictures, texts and data that the game has downloaded. The pack stays
// open as long as this object exists. The names in it get a unique prefix, so they can't replace anything
// else. Its texts, colours, sounds and windows can be added to those of the game, which are preferred if both
// have the same keys. See assets/served/README.md for how to write a pack.
//
//   _pack = Pack::Mount(engine, file);
//   const auto data = _pack ? _pack->Record<RaceData>("RaceData") : std::nullopt;
//   if (!data || !_pack->BringColours() || !_pack->BringWindows(windows)) return FetchAgain();
//   _pack->Layout("layouts/banner").Make(strip);
//
// A pack may be incomplete or damaged. If something is missing, the functions return an empty result. If
// something is damaged, they also log a warning. Destroy the nodes made from a pack together with it, because
// their pictures are freed.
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
  // Returns null if this isn't a valid pack. A file stays open, so it can be replaced on the disk by a newer
  // one in the meantime.
  static std::unique_ptr<Pack> Mount(engine::Engine& engine, const base::Path& file);
  static std::unique_ptr<Pack> Mount(engine::Engine& engine, std::string name, base::Bytes content);
  // Takes over a package that is already open. The destructor closes it.
  Pack(engine::Engine& engine, engine::ContentPackage& package);
  ~Pack();
  Pack(const Pack&) = delete;

  // --- contents. A name can be relative to the pack ("layouts/banner") or include its prefix, as in records
  // that contain "./layouts/banner". An extension is ignored.

  std::string NameOf(std::string_view name) const;  // with the prefix, as images and layouts need it
  bool Has(std::string_view name) const;
  std::vector<std::string> Names() const;
  // Returns the name of the first item of this type, see ContentPackage::FirstOf. Empty if there is none.
  std::string FirstOf(std::string_view type) const;
  std::optional<std::string> ReadText(std::string_view name) const;

  template <class T>
  std::optional<T> Record(std::string_view name) const;
  template <class T>
  std::optional<T> FirstRecord() const {
    return Record<T>(FirstOf(T::RecordName));
  }

  engine::Template Layout(std::string_view name) const { return engine::Template(NameOf(name)); }
  // Returns whether the layout can be built and contains a T. This check builds the layout, so call
  // BringColours first.
  template <class T>
  bool HasLayout(std::string_view name) const {
    const std::unique_ptr<engine::Node> node = TryBuild(name);
    return node && node->GetInChildren<T>();
  }
  bool AreLayoutsSound() const;  // whether all layouts below "layouts/" can be built

  // --- adding contents to the running game. These functions return false and add nothing if the contents are
  // missing or damaged. Calling them again with the same arguments has no effect.

  // Adds the texts as the provider `name` of the given `type`, see LocalizationController. Also returns false
  // if this provider already exists.
  bool BringTexts(std::string type, std::string name = "main", int priority = 0);
  // Makes the colours available in ThemeManager, and as "./key" in the layouts of this pack.
  bool BringColours();
  bool BringSounds(std::string_view idSuffix = {});  // "_12" changes the id "jump" to "jump_12"
  // Can be called for several managers. The destructor closes the windows that are still open.
  bool BringWindows(WindowsManager& manager);

  // For code that uses the contents in its own way. The results are empty or null if the contents are missing
  // or damaged.
  std::optional<LocalizationTextFiles> Texts() const;  // valid as long as the pack exists
  IThemeProvider* Colours();                           // in the current theme; doesn't need BringColours
  UiSceneSettings* Windows();

 private:
  struct Parts;
  std::string_view Within(std::string_view name) const;
  bool ReadRecord(std::string_view name, std::string_view rootElement,
                  void (*describe)(void*, engine::Fields&), void* record) const;
  std::unique_ptr<engine::Node> TryBuild(std::string_view name) const;

  engine::Engine& _engine;
  base::Ref<engine::ContentPackage> _package;
  std::unique_ptr<Parts> _parts;
};

template <class T>
std::optional<T> Pack::Record(std::string_view name) const {
  T record;
  const auto describe = [](void* each, engine::Fields& fields) { static_cast<T*>(each)->Describe(fields); };
  return ReadRecord(name, T::RecordName, describe, &record) ? std::optional(std::move(record)) : std::nullopt;
}

}  // namespace ui
