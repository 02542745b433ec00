// Reads the colours that an event's resource pack provides for windows of the core game, such as the win
// screen.
#pragma once

#include "features/events/event_module.h"

namespace events {

class EventAssets;

template <class Colours>
struct FoundColours {
  Colours Found;  // transparent if a key is missing
  std::vector<std::string> MissingKeys;

  // Returns the colours if they are complete. Otherwise, passes the missing keys to `report`.
  template <class Report>
  std::optional<Colours> GetOrReport(Report report) const {
    if (MissingKeys.empty()) return Found;
    report(MissingKeys);
    return std::nullopt;
  }
};

// Reads the colours whose keys consist of `keyPrefix` and one of these suffixes: "gradient_top",
// "gradient_center", "gradient_bottom", "overlay_top", "overlay_bottom", "button", "shadow".
FoundColours<EventWinScreenData> ReadWinScreenData(const EventAssets& assets, std::string_view keyPrefix);

// The suffixes of the keys for the colours in ui::EventActionSheetData.
struct ActionSheetKeySuffixes {
  std::string_view TextDefault = "text";
  std::string_view TextDisabled = "text_disabled";
  std::string_view SheetBackground = "background";
  std::string_view BackgroundPressed = "pressed";
  std::string_view Separator = "separator";
};
// Reads the colours whose keys consist of `keyPrefix` and one of the `keySuffixes`.
FoundColours<ui::EventActionSheetData> ReadActionSheetData(const EventAssets& assets,
                                                           std::string_view keyPrefix,
                                                           const ActionSheetKeySuffixes& keySuffixes = {});

}  // namespace events
