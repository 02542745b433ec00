// The mounted packs of one event, and its texts, colours and sounds.
//
//   ui::Pack* pack = assets.Mount(package);
//   title.SetText(assets.Text("um_tr_title"));
//
// Layouts need little of this: "@./key" is a colour of their own pack, and <LocalizedText key> finds the
// texts that were brought.
#pragma once

#include <map>
#include <memory>

#include "base/ref.h"
#include "features/events/wire/master_config.h"
#include "ui/packs/pack.h"
#include "ui/themes/theme_manager.h"

namespace events {

class EventsController;

// Where a key of a theme is looked for. Without a part: in the resources, then in the other packs.
struct ThemeLookup {
  std::optional<EventPackageType> Part;  // this pack first, then the resources
  bool UseOwnFallback = true;            // false: only the first of these
  bool UseGlobalFallback = true;         // last the game's themes
};

class EventAssets {
 public:
  EventAssets(EventsController& framework, std::uint32_t eventType, std::uint32_t eventId);
  ~EventAssets();

  // The cached file of this package, with its colours brought; none when it is missing or no pack. A type
  // stays mounted once it is, also when a newer file has come.
  ui::Pack* Mount(const MasterConfigEventPackage& package);
  ui::Pack* Find(EventPackageType type) const;
  void Unmount(EventPackageType type);  // for one that was refused: its nodes must be gone

  // Of a mounted pack; false when it has none. Asked again, they do nothing more.
  bool BringTexts(EventPackageType type);
  bool BringSounds(EventPackageType type);

  // --- texts; empty when there is none
  const std::string& TextsType() const { return _textsType; }  // for Countdown::SetUnits and CounterTexts
  std::string RawText(std::string_view key,
                      bool useGeneralAsFallback = true) const;                     // to fill in, or to send
  std::string Text(std::string_view key, bool useGeneralAsFallback = true) const;  // as it is shown
  std::string Counter(std::int64_t amount, std::string_view keysPrefix, bool withPlus = false) const;

  // --- in the present theme
  std::optional<base::Colour> GetColor(std::string_view key, const ThemeLookup& lookup = {}) const;
  std::optional<ui::ThemeSprite> GetSprite(std::string_view key, const ThemeLookup& lookup = {}) const;
  std::optional<bool> GetState(std::string_view key, const ThemeLookup& lookup = {}) const;
  base::Colour Colour(std::string_view key) const;  // clear when there is none

  void PlaySound(std::string_view id) const;  // of its packs

 private:
  template <class Value>
  std::optional<Value> Look(std::optional<Value> (ui::IThemeProvider::*own)(std::string_view) const,
                            std::optional<Value> (*global)(std::string_view), std::string_view key,
                            const ThemeLookup& lookup) const;

  base::Ref<EventsController> _framework;
  std::uint32_t _eventId;
  std::string _textsType;
  std::map<EventPackageType, std::shared_ptr<ui::Pack>> _packs;
};

}  // namespace events
