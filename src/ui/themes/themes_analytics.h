// Analytics events of the popup in which the player chooses a colour theme.
#pragma once

#include "base/date_time.h"
#include "platform/analytics/vardimont_analytics.h"

namespace ui {

// The colour parameters are the names of themes in lower case.
struct ThemesAnalytics {
  static void SendThemePopupOpenedEvent() {
    platform::VardimontAnalytics::Create("theme_popup_opened").Send();
  }
  static void SendThemePopupClosedEvent() {
    platform::VardimontAnalytics::Create("theme_popup_closed").Send();
  }
  static void SendThemePreviewEvent(std::string_view color);
  // `usageTime` is the number of seconds since the theme was last changed.
  static void SendThemeChangedEvent(std::string_view newColor, std::string_view oldColor,
                                    base::DateTime currentTime, int usageTime);
};

}  // namespace ui
