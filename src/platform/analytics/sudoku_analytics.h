// Analytics events for the win screen, milestones, deep links and the device. For level events, see
// game/analytics.
#pragma once

#include "base/terms/game_terms.h"
#include "platform/analytics/vardimont_analytics.h"

namespace platform {

struct SudokuAnalytics {
  static void SendWinNewGame() { Send("gameResult_screen_newGame"); }
  static void SendWinSelectDifficulty(base::LevelDifficulty difficulty);
  static void SendWinSelectCancel() { Send("gameResult_newGameMenu_cancel"); }
  static void SendWinSelectRestart() { Send("gameResult_newGameMenu_restart"); }
  static void SendWinDcContinue() { Send("gameResult_screenDC_continue"); }

  // Sends milestone events, such as "every5game" after every fifth win, and "solved5" once. `total` is the
  // number of levels that the player has won.
  static void SendGamesWonMilestones(int total);

  static void DeeplinkOpened(std::string_view deepLinkUrl);

  struct DeviceInfo {
    std::int64_t RamAvailable = 0;  // bytes
    std::int64_t RamTotal = 0;
    std::int64_t RamThreshold = 0;
    bool IsRamLow = false;
    int ScreenWidth = 0;  // pixels
    int ScreenHeight = 0;
  };
  static void SendDeviceInfo(const DeviceInfo& device);

 private:
  static void Send(std::string eventId) { VardimontAnalytics::Create(std::move(eventId)).Send(); }
};

}  // namespace platform
