#include "features/events/content/event_colours.h"

#include "features/events/content/event_assets.h"

namespace events {

namespace {
auto MakeColourReader(const EventAssets& assets, std::string_view keyPrefix, std::string& missingKeys) {
  return [&assets, keyPrefix, &missingKeys](std::string_view suffix) {
    const std::string key = std::string(keyPrefix).append(suffix);
    const auto colour = assets.GetColor(
        key,
        {.FirstPack = EventPackageType::Resources, .SearchOtherPacks = false, .SearchGameThemes = false});
    if (!colour) missingKeys += key + ",";
    return colour.value_or(base::Colour::Clear());
  };
}
}  // namespace

FoundColours<EventWinScreenData> ReadWinScreenData(const EventAssets& assets, std::string_view keyPrefix) {
  FoundColours<EventWinScreenData> colours;
  const auto read = MakeColourReader(assets, keyPrefix, colours.MissingKeys);
  colours.Found = {read("gradient_top"), read("gradient_center"), read("gradient_bottom"),
                   read("overlay_top"),  read("overlay_bottom"),  read("button"),
                   read("shadow")};
  return colours;
}

FoundColours<ui::EventActionSheetData> ReadActionSheetData(
    const EventAssets& assets, std::string_view keyPrefix,
    const std::array<std::string_view, 5>& keySuffixes) {
  FoundColours<ui::EventActionSheetData> colours;
  const auto read = MakeColourReader(assets, keyPrefix, colours.MissingKeys);
  colours.Found = {read(keySuffixes[0]), read(keySuffixes[1]), read(keySuffixes[2]), read(keySuffixes[3]),
                   read(keySuffixes[4])};
  return colours;
}

}  // namespace events
