#include "features/events/content/event_colours.h"

#include "features/events/content/event_assets.h"

namespace events {

namespace {
auto ColourReader(const EventAssets& assets, std::string_view prefix, std::string& missing) {
  return [&assets, prefix, &missing](std::string_view suffix) {
    const std::string key = std::string(prefix).append(suffix);
    const auto colour = assets.GetColor(key, {EventPackageType::Resources, false, false});
    if (!colour) missing += key + ",";
    return colour.value_or(base::Colour::Clear());
  };
}
}  // namespace

FoundColours<EventWinScreenData> ReadWinScreenData(const EventAssets& assets, std::string_view prefix) {
  FoundColours<EventWinScreenData> colours;
  const auto read = ColourReader(assets, prefix, colours.Missing);
  colours.Found = {read("gradient_top"), read("gradient_center"), read("gradient_bottom"),
                   read("overlay_top"),  read("overlay_bottom"),  read("button"),
                   read("shadow")};
  return colours;
}

FoundColours<ui::EventActionSheetData> ReadActionSheetData(const EventAssets& assets, std::string_view prefix,
                                                           const std::array<std::string_view, 5>& suffixes) {
  FoundColours<ui::EventActionSheetData> colours;
  const auto read = ColourReader(assets, prefix, colours.Missing);
  colours.Found = {read(suffixes[0]), read(suffixes[1]), read(suffixes[2]), read(suffixes[3]),
                   read(suffixes[4])};
  return colours;
}

}  // namespace events
