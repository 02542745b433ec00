// Mounts the packs of one event, and provides their text, colours, pictures and sounds.
//
//   ui::Pack* pack = assets.Mount(package);
//   title.SetText(assets.Text("um_tr_title"));
//
// Layouts rarely need this class: "@./key" refers to a colour of the layout's own pack, and LocalizedText
// finds text that was added with AddTexts().
#pragma once

#include <map>
#include <memory>

#include "base/ref.h"
#include "features/events/wire/master_config.h"
#include "ui/packs/pack.h"
#include "ui/themes/theme_manager.h"

namespace ui {
struct CounterTexts;
}

namespace events {

class EventsController;

// Defines where GetColor(), GetSprite() and GetState() search for a key. By default, they search the event's
// resource pack first, then its other packs, then the game's own themes.
struct ThemeLookup {
  // If set, search this pack first, then the resource pack, but none of the event's other packs.
  std::optional<EventPackageType> FirstPack;
  bool SearchOtherPacks = true;  // if false, only search the first pack
  bool SearchGameThemes = true;  // if false, don't search the game's own themes
};

class EventAssets {
 public:
  EventAssets(EventsController& framework, std::uint32_t eventType, std::uint32_t eventId);
  ~EventAssets();

  // Mounts the downloaded file of a package, and adds its colours to the game. Returns null if the file is
  // missing or invalid. If a pack of the same type is already mounted, returns that one, even if it is older.
  ui::Pack* Mount(const MasterConfigEventPackage& package);
  ui::Pack* Find(EventPackageType type) const;
  // Removes an invalid pack from the game. Before calling this, destroy all nodes that were created from the
  // pack.
  void Unmount(EventPackageType type);

  // Add the text or sounds of a mounted pack to the game. Return false if the pack isn't mounted or doesn't
  // contain any. Repeated calls have no effect.
  bool AddTexts(EventPackageType type);
  bool AddSounds(EventPackageType type);

  // --- text (empty if the key is missing)
  // Returns the suffix for Countdown::SetUnits and CounterTexts.
  const std::string& TextKeySuffix() const { return _textKeySuffix; }
  // Returns the text as it is stored. Use it for notifications, and for text in which you still have to
  // replace placeholders such as {0}.
  std::string RawText(std::string_view key) const;
  std::string Text(std::string_view key) const;  // prepared for display
  // OwnRawText() and OwnText() search only the event's packs, not the game's general text.
  std::string OwnRawText(std::string_view key) const;
  std::string OwnText(std::string_view key) const;
  std::string CounterText(std::int64_t amount, std::string_view keysPrefix) const;
  std::string CounterTextWithPlus(std::int64_t amount, std::string_view keysPrefix) const;

  // --- colours, pictures and states in the current theme
  std::optional<base::Colour> GetColor(std::string_view key, const ThemeLookup& lookup = {}) const;
  std::optional<ui::ThemeSprite> GetSprite(std::string_view key, const ThemeLookup& lookup = {}) const;
  std::optional<bool> GetState(std::string_view key, const ThemeLookup& lookup = {}) const;
  base::Colour Colour(std::string_view key) const;  // transparent if the key is missing

  void PlaySound(std::string_view id) const;  // plays a sound from the event's packs

 private:
  ui::CounterTexts ReadCounterTexts(std::string_view keysPrefix) const;
  std::vector<EventPackageType> PacksToSearch(const ThemeLookup& lookup) const;
  // `findInPack` and `findInGameThemes` return std::nullopt if they don't find the value.
  template <class Value>
  std::optional<Value> FindInThemes(
      const ThemeLookup& lookup,
      const std::function<std::optional<Value>(const ui::IThemeProvider&)>& findInPack,
      const std::function<std::optional<Value>()>& findInGameThemes) const;

  base::Ref<EventsController> _framework;
  std::uint32_t _eventId;
  std::string _textKeySuffix;
  std::map<EventPackageType, std::shared_ptr<ui::Pack>> _packs;
};

}  // namespace events
