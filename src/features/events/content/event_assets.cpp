/*
 * Holds the mounted packs of one event in `_packs`, at most one for each package type, and looks
 * up content for that event. Mount() adds a pack's colours at once, but its texts and sounds need
 * a later call to AddTexts() or AddSounds(). Text is looked up through the game's localization
 * with `_textKeySuffix`, whereas colours, sprites and states are searched pack by pack in
 * FindInThemes().
 */
#include "features/events/content/event_assets.h"

#include "base/text.h"
#include "core/services/project_context.h"
#include "features/events/content/package_store.h"
#include "features/events/events_controller.h"
#include "ui/sound/playback_controller.h"
#include "ui/texts/counter_text.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace events {

// Event type 3 with id 120 gets the suffix "um_events_3_120". AddTexts() and the text lookups must
// use the same suffix, or the event's own texts aren't found.
EventAssets::EventAssets(EventsController& framework, std::uint32_t eventType, std::uint32_t eventId)
    : _framework(framework),
      _eventId(eventId),
      _textKeySuffix(base::Format("um_events_{0}_{1}", eventType, eventId)) {}

// Nodes that were created from a pack keep the event alive, so this destructor may run while such a node is
// being destroyed. Unmount() therefore keeps the packs alive until the end of the frame.
EventAssets::~EventAssets() {
  while (!_packs.empty()) Unmount(_packs.begin()->first);
}

ui::Pack* EventAssets::Mount(const MasterConfigEventPackage& package) {
  // To replace a pack with a newer one of the same type, call Unmount() first.
  if (ui::Pack* mounted = Find(package.PackageType)) return mounted;
  const base::Path file = _framework->Packages().PathOf(package);
  std::shared_ptr<ui::Pack> pack = ui::Pack::Mount(_framework->Game().Engine, file);
  if (!pack) {
    // A missing file returns null without a report. Only a file that exists but can't be mounted
    // is reported.
    if (base::FileExists(file))
      analytics::GameHandledExceptionInternal(
          file.string(), ExceptionReason::read_exception,
          base::Format("package_{0}_{1}", _eventId, file.filename().string()), "the file is no pack");
    return nullptr;
  }
  pack->AddColours();
  // Read before the move below, which leaves `pack` empty. The caller gets a plain pointer, while
  // `_packs` holds the shared ownership.
  ui::Pack* mountedPack = pack.get();
  _packs[package.PackageType] = std::move(pack);
  return mountedPack;
}

ui::Pack* EventAssets::Find(EventPackageType type) const {
  const auto found = _packs.find(type);
  return found == _packs.end() ? nullptr : found->second.get();
}

void EventAssets::Unmount(EventPackageType type) {
  // extract() takes the entry out of the map without destroying the pack, so Find() stops
  // returning it at once while its ownership passes to the framework. For a type that isn't
  // mounted, the result is empty and nothing happens. If `_framework` is no longer set, this
  // reference to the pack is released on return.
  auto pack = _packs.extract(type);
  if (pack && _framework) _framework->KeepUntilFrameEnds(std::move(pack.mapped()));
}

// Every text provider needs a unique name. An earlier object of the same event may still have its texts
// registered, so the name contains the pack's unique prefix.
bool EventAssets::AddTexts(EventPackageType type) {
  ui::Pack* pack = Find(type);
  return pack && pack->AddTexts(_textKeySuffix, pack->NameOf(base::NameOf(type)),
                                type == EventPackageType::Localization ? 1 : 0);
}

bool EventAssets::AddSounds(EventPackageType type) {
  ui::Pack* pack = Find(type);
  // This suffix must match the one that PlaySound() appends: for event 120, "_120" here and
  // "win_120" there for the id "win".
  return pack && pack->AddSounds(base::Format("_{0}", _eventId));
}

void EventAssets::PlaySound(std::string_view id) const {
  // Without a PlaybackController, the call does nothing.
  if (auto* playback = core::ProjectContext::GetInstance<ui::PlaybackController>())
    playback->PlaySound(base::Format("{0}_{1}", id, _eventId));
}

// --- texts

std::string EventAssets::RawText(std::string_view key) const {
  constexpr bool useGeneralAsFallback = true;
  return _framework->Game().Localization.GetValueByKey(key, _textKeySuffix, useGeneralAsFallback);
}

std::string EventAssets::OwnRawText(std::string_view key) const {
  constexpr bool useGeneralAsFallback = false;
  return _framework->Game().Localization.GetValueByKey(key, _textKeySuffix, useGeneralAsFallback);
}

std::string EventAssets::Text(std::string_view key) const {
  return ui::ToDisplayText(_framework->Game().Localization, RawText(key));
}

std::string EventAssets::OwnText(std::string_view key) const {
  return ui::ToDisplayText(_framework->Game().Localization, OwnRawText(key));
}

ui::CounterTexts EventAssets::ReadCounterTexts(std::string_view keysPrefix) const {
  return ui::CounterTexts::Read(_framework->Game().Localization, keysPrefix, _textKeySuffix);
}

std::string EventAssets::CounterText(std::int64_t amount, std::string_view keysPrefix) const {
  return ui::FormatCounter(amount, ReadCounterTexts(keysPrefix));
}

std::string EventAssets::CounterTextWithPlus(std::int64_t amount, std::string_view keysPrefix) const {
  constexpr bool withPlus = true;
  return ui::FormatCounter(amount, ReadCounterTexts(keysPrefix), withPlus);
}

// --- themes

std::vector<EventPackageType> EventAssets::PacksToSearch(const ThemeLookup& lookup) const {
  // By default, the list is Resources followed by the other mounted types. With FirstPack set to
  // Localization, it is Localization, then Resources. With SearchOtherPacks set to false, it holds
  // one type only. The first types are listed even if they aren't mounted, because FindInThemes()
  // skips those.
  constexpr auto defaultType = EventPackageType::Resources;
  std::vector packTypes{lookup.FirstPack.value_or(defaultType)};
  if (!lookup.SearchOtherPacks) return packTypes;
  if (lookup.FirstPack) {
    packTypes.push_back(defaultType);
    return packTypes;
  }
  // The map is sorted by type, so the search order doesn't depend on the order in which the packs
  // were mounted.
  for (const auto& [type, pack] : _packs)
    if (type != defaultType) packTypes.push_back(type);
  return packTypes;
}

template <class Value>
std::optional<Value> EventAssets::FindInThemes(
    const ThemeLookup& lookup,
    const std::function<std::optional<Value>(const ui::IThemeProvider&)>& findInPack,
    const std::function<std::optional<Value>()>& findInGameThemes) const {
  // The first pack that has the value wins. A pack that isn't mounted or has no colours doesn't
  // end the search.
  for (const EventPackageType type : PacksToSearch(lookup)) {
    ui::Pack* pack = Find(type);
    const ui::IThemeProvider* packThemes = pack ? pack->Colours() : nullptr;
    if (!packThemes) continue;
    // Tests whether a value was found, not the value itself: for GetState(), a stored false ends
    // the search just as true does.
    if (auto value = findInPack(*packThemes)) return value;
  }
  return lookup.SearchGameThemes ? findInGameThemes() : std::nullopt;
}

std::optional<base::Colour> EventAssets::GetColor(std::string_view key, const ThemeLookup& lookup) const {
  // The type must be spelled out, because the compiler can't deduce it from lambdas passed as
  // std::function.
  return FindInThemes<base::Colour>(
      lookup, [key](const ui::IThemeProvider& packThemes) { return packThemes.GetColor(key); },
      [key] { return ui::ThemeManager::GetColorStatic(key); });
}

std::optional<ui::ThemeSprite> EventAssets::GetSprite(std::string_view key, const ThemeLookup& lookup) const {
  return FindInThemes<ui::ThemeSprite>(
      lookup, [key](const ui::IThemeProvider& packThemes) { return packThemes.GetSprite(key); },
      [key] { return ui::ThemeManager::GetSpriteStatic(key); });
}

std::optional<bool> EventAssets::GetState(std::string_view key, const ThemeLookup& lookup) const {
  return FindInThemes<bool>(
      lookup, [key](const ui::IThemeProvider& packThemes) { return packThemes.GetState(key); },
      [key] { return ui::ThemeManager::GetStateStatic(key); });
}

base::Colour EventAssets::Colour(std::string_view key) const {
  // A missing key and a colour that is stored as transparent look the same here. Use GetColor() to
  // tell them apart.
  return GetColor(key).value_or(base::Colour::Clear());
}

}  // namespace events
