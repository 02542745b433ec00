// The choice of a theme.
#pragma once

#include "base/date_time.h"
#include "platform/analytics/vardimont_analytics.h"

namespace platform {

// Themes by their names in small letters.
struct ThemesAnalytics {
  static void SendThemePopupOpenedEvent() { VardimontAnalytics::Create("theme_popup_opened").Send(); }
  static void SendThemePopupClosedEvent() { VardimontAnalytics::Create("theme_popup_closed").Send(); }
  static void SendThemePreviewEvent(std::string_view color);
  // `usageTime`: whole seconds since the last change.
  static void SendThemeChangedEvent(std::string_view newColor, std::string_view oldColor,
                                    base::DateTime currentTime, int usageTime);
};

}  // namespace platform
