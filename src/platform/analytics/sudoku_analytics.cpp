/*
 * Sends events for the win screen, the count of won games, deep links and the device. Win
 * milestones are worked out from the total alone; nothing is remembered.
 */
#include "platform/analytics/sudoku_analytics.h"

#include <algorithm>
#include <array>

#include "platform/analytics/difficulty_label.h"

namespace platform {

namespace {
constexpr std::array EveryGameWonConfig{5, 10, 30, 50, 75, 100};
constexpr std::array GameWonConfigConfig{1, 2, 3, 5, 10, 20, 30, 50, 75, 100};
}  // namespace

void SudokuAnalytics::SendWinSelectDifficulty(base::LevelDifficulty difficulty) {
  Send("gameResult_newGameMenu_" + GetDifficultyName(difficulty));
}

// Call this once per win, as a second call with the same total sends the events again. The total
// must be at least 1, because 0 is a multiple of every number. A total of 30 sends "every5game",
// "every10game", "every30game" and "solved30", while 15 sends only "every5game".
void SudokuAnalytics::SendGamesWonMilestones(int total) {
  for (const int games : EveryGameWonConfig)
    if (total % games == 0) Send("every" + std::to_string(games) + "game");
  if (std::ranges::count(GameWonConfigConfig, total) > 0) Send("solved" + std::to_string(total));
}

void SudokuAnalytics::DeeplinkOpened(std::string_view deepLinkUrl) {
  VardimontAnalytics::Create("liveops_deeplink_opened").AddParam("link", deepLinkUrl).Send();
}

void SudokuAnalytics::SendDeviceInfo(const DeviceInfo& device) {
  VardimontAnalytics::Create("device_info")
      .AddParam("ram_available", std::to_string(device.RamAvailable))
      .AddParam("ram_total", std::to_string(device.RamTotal))
      .AddParam("ram_threshold", std::to_string(device.RamThreshold))
      .AddParam("ram_is_low", device.IsRamLow ? 1 : 0)
      .AddParam("screen_width", std::to_string(device.ScreenWidth))
      .AddParam("screen_height", std::to_string(device.ScreenHeight))
      .Send();
}

}  // namespace platform
