/*
 * Adapts the statistics browser to the life cycle of a tab's content: OnInit chooses the page, and
 * ShowLogic makes it visible and reports the screen.
 */
#include "features/statistics/screens/me_statistics_window_content.h"

#include "base/terms/window_ids.h"
#include "platform/analytics/screens_analytics.h"

namespace statistics {

void MeStatisticsWindowContent::OnInit(const std::any& data) {
  // The pointer form of any_cast returns null instead of throwing if `data` is empty or holds
  // another type.
  const auto* settings = std::any_cast<menu::StatisticsWindowSettings>(&data);
  _browser->Open(settings
                     ? *settings
                     : menu::StatisticsWindowSettings{.GameMode = base::GameModeHelper::CurrentGameMode});
}

void MeStatisticsWindowContent::ShowLogic() {
  node().SetActive(true);
  platform::ScreensAnalytics::SendScreen(base::WindowsId::Statistics, base::WindowsId::MeWindow);
  _browser->Show();
}

}  // namespace statistics
