#include "ui/themes/themes_analytics.h"

#include "base/time_utils.h"

namespace ui {

void ThemesAnalytics::SendThemePreviewEvent(std::string_view color) {
  platform::VardimontAnalytics::Create("theme_preview").AddParam("color", color).Send();
}

void ThemesAnalytics::SendThemeChangedEvent(std::string_view newColor, std::string_view oldColor,
                                            base::DateTime currentTime, int usageTime) {
  const base::DateTime rounded = base::RoundToNearest(currentTime, base::TimeSpan::FromMinutes(30));
  platform::VardimontAnalytics::Create("theme_changed")
      .AddParam("new_color", newColor)
      .AddParam("old_color", oldColor)
      .AddParam("usage_time", usageTime)
      .AddParam("time", rounded.ToString("HH:mm"))
      .Send();
}

}  // namespace ui
