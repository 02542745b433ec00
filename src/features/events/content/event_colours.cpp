/*
 * Gathers the colours of two core game windows from an event's resource pack. Both functions read
 * through a ColourReader, which records missing keys directly in the result that is being built.
 * The caller can then use FoundColours::GetOrReport() to accept only a complete set.
 */
#include "features/events/content/event_colours.h"

#include "features/events/content/event_assets.h"

namespace events {

namespace {
// Holds only references and a view, so it must not outlive the assets, the key prefix or the list
// of missing keys.
struct ColourReader {
  const EventAssets& assets;
  std::string_view keyPrefix;
  std::vector<std::string>& missingKeys;

  base::Colour Read(std::string_view keySuffix) const {
    const std::string key = std::string(keyPrefix).append(keySuffix);
    // Other packs and the game's themes are left out, so that a key missing from the resource pack
    // is reported and not hidden by a colour from elsewhere.
    constexpr ThemeLookup OnlyInResources{
        .FirstPack = EventPackageType::Resources, .SearchOtherPacks = false, .SearchGameThemes = false};
    const auto colour = assets.GetColor(key, OnlyInResources);
    // Reading continues after a missing key, so one pass collects them all. The full key is
    // stored, such as "book_shadow" for the prefix "book_".
    if (!colour) missingKeys.push_back(key);
    return colour.value_or(base::Colour::Clear());
  }
};
}  // namespace

FoundColours<EventWinScreenData> ReadWinScreenData(const EventAssets& assets, std::string_view keyPrefix) {
  FoundColours<EventWinScreenData> colours;
  const ColourReader reader{assets, keyPrefix, colours.MissingKeys};
  // Braced initializers are evaluated from left to right, so MissingKeys follows the order of
  // these fields.
  colours.Found = {.GradientTop = reader.Read("gradient_top"),
                   .GradientCenter = reader.Read("gradient_center"),
                   .GradientBottom = reader.Read("gradient_bottom"),
                   .OverlayTop = reader.Read("overlay_top"),
                   .OverlayBottom = reader.Read("overlay_bottom"),
                   .ButtonFill = reader.Read("button"),
                   .Shadow = reader.Read("shadow")};
  return colours;
}

FoundColours<ui::EventActionSheetData> ReadActionSheetData(const EventAssets& assets,
                                                           std::string_view keyPrefix,
                                                           const ActionSheetKeySuffixes& keySuffixes) {
  FoundColours<ui::EventActionSheetData> colours;
  const ColourReader reader{assets, keyPrefix, colours.MissingKeys};
  colours.Found = {.TextDefault = reader.Read(keySuffixes.TextDefault),
                   .TextDisabled = reader.Read(keySuffixes.TextDisabled),
                   .SheetBackground = reader.Read(keySuffixes.SheetBackground),
                   .BackgroundPressed = reader.Read(keySuffixes.BackgroundPressed),
                   .Separator = reader.Read(keySuffixes.Separator)};
  return colours;
}

}  // namespace events
