// The colours that an event lends to the game's own windows. They come from its resources alone.
#pragma once

#include <array>

#include "features/events/event_module.h"

namespace events {

class EventAssets;

template <class Colours>
struct FoundColours {
  Colours Found;        // clear where a key has none
  std::string Missing;  // those keys, each with a comma after it
};

// By the keys `prefix` + "gradient_top", "gradient_center", "gradient_bottom", "overlay_top",
// "overlay_bottom", "button" and "shadow".
FoundColours<EventWinScreenData> ReadWinScreenData(const EventAssets& assets, std::string_view prefix);
// The keys are `prefix` + each of the five ends, in the order of the record.
FoundColours<ui::EventActionSheetData> ReadActionSheetData(const EventAssets& assets, std::string_view prefix,
                                                           const std::array<std::string_view, 5>& ends);

}  // namespace events
