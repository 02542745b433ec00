// A downloaded pack, for as long as this handle lives. Its layouts, records and pictures have names under a
// prefix of their own, so it replaces nothing; its texts, colours, sounds and windows join those of the game
// when they are brought, behind all that were there. assets/served/README.md tells how one is written.
//
//   _pack = Pack::Mount(engine, file);
//   const auto data = _pack ? _pack->Record<RaceData>("RaceData") : std::nullopt;
//   if (!data || !_pack->BringColours() || !_pack->BringWindows(windows)) return FetchAgain();
//   _pack->Layout("layouts/banner").Make(strip);
//
// A pack comes from outside: whatever is missing in it is an answer, whatever is damaged a warning as well.
// Destroy the nodes made from it together with it, for their pictures go with it.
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
  // None when this is no pack. A file stays open, so a newer one may take its place on the disk meanwhile.
  static std::unique_ptr<Pack> Mount(engine::Engine& engine, const base::Path& file);
  static std::unique_ptr<Pack> Mount(engine::Engine& engine, std::string name, base::Bytes content);
  // Takes over a package that was opened.
  Pack(engine::Engine& engine, engine::ContentPackage& package);
  ~Pack();
  Pack(const Pack&) = delete;

  // --- what is in it. A name is that within the pack, "layouts/banner", or the whole one that a record's
  // "./layouts/banner" reads as; an extension is ignored.

  std::string NameOf(std::string_view name) const;  // the whole one, as images and layouts take it
  bool Has(std::string_view name) const;
  std::vector<std::string> Names() const;
  // Of a kind, see ContentPackage::FirstOf; empty when there is none.
  std::string FirstOf(std::string_view type) const;
  std::optional<std::string> ReadText(std::string_view name) const;

  template <class T>
  std::optional<T> Record(std::string_view name) const;
  template <class T>
  std::optional<T> FirstRecord() const {
    return Record<T>(FirstOf(T::RecordName));
  }

  engine::Template Layout(std::string_view name) const { return engine::Template(NameOf(name)); }
  // Whether it can be made, and then has a T. It is built once for that, so bring its colours first.
  template <class T>
  bool HasLayout(std::string_view name) const {
    const std::unique_ptr<engine::Node> node = TryBuild(name);
    return node && node->GetInChildren<T>();
  }
  bool AreLayoutsSound() const;  // all below "layouts/" can be made

  // --- what it adds to the running game. False, with nothing added, when that is missing or damaged. Asked
  // again, they do nothing more.

  // As the provider `name` of a `type`, see LocalizationController. False too when there is one of that name.
  bool BringTexts(std::string type, std::string name = "main", int priority = 0);
  // For ThemeManager's plain keys and for "./key" in the pack's own layouts.
  bool BringColours();
  bool BringSounds(std::string_view idSuffix = {});  // "_12" makes "jump_12" of "jump"
  // To any number of managers. In the end those that are open are unloaded.
  bool BringWindows(WindowsManager& manager);

  // For those who ask in an order of their own. All are none when missing or damaged.
  std::optional<LocalizationTextFiles> Texts() const;  // can be read while the pack lives
  IThemeProvider* Colours();                           // in the present theme, brought or not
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
