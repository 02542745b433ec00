// Analytics events of levels, win screens, deep links and the device.
//
//   SudokuAnalytics::SendPauseOnAnyGame(model, gameType);
#pragma once

#include "game/core/board/board_model.h"
#include "platform/analytics/vardimont_analytics.h"

namespace core {
class IDataProvider;
}

namespace game {

struct SudokuAnalytics {
  // --- levels

  // Returns an id such as "1042_Hard_Killer_Default".
  static std::string GetGameId(const LevelConfig& config, base::GameType gameType);
  // Adds the result of GetGameId() to all later events.
  static void SetGameId(const LevelConfig& config, base::GameType gameType);

  // `startScreenId` is the id of the screen from which the level was started.
  static void SendStartAnyGame(const BoardModel& model, base::GameType gameType,
                               std::string_view startScreenId, bool hasMistakesLimit, bool checksMistakes);
  // Also reports how long the player was away. `store` contains the time of the last SendQuitGame().
  static void SendContinueGame(const BoardModel& model, std::string_view startScreenId,
                               base::GameType gameType, const core::IDataProvider& store);
  static void SendQuitGame(const BoardModel& model, base::GameType gameType, core::IDataProvider& store);
  static void SendLoseGame(const BoardModel& model, base::GameType gameType, FailReason reason);
  static void SendPauseOnAnyGame(const BoardModel& model, base::GameType gameType);
  // `endedBy` is "resume" or "back".
  static void SendPauseOffAnyGame(const BoardModel& model, base::GameType gameType, bool wasAdShown,
                                  std::string_view endedBy);
  static void SendSecondChanceTap(const BoardModel& model, base::GameType gameType);
  static void SendUserProgressCondition();

  static void SendStartMessage(const BoardModel& model, base::GameType gameType, float winRate);
  // Reports a speech bubble that explains why the player can't change a cell. `cellKind` is "prefiled" or
  // "solved". `action` is what the player tried to do, for example "erase".
  static void SendBubbleShow(const BoardModel& model, base::GameType gameType, std::string_view cellKind,
                             std::string_view action);

  // Returns how many hints and second chances the player used in a level.
  using Boosters = std::vector<std::pair<std::string, std::string>>;
  static Boosters GetUsedBoosters(const LevelAnalyticsData& counters, bool includesTimeChances);

  // --- after a win

  static void SendWinNewGame() { Send("gameResult_screen_newGame"); }
  static void SendWinSelectDifficulty(base::LevelDifficulty difficulty);
  static void SendWinSelectCancel() { Send("gameResult_newGameMenu_cancel"); }
  static void SendWinSelectRestart() { Send("gameResult_newGameMenu_restart"); }
  static void SendWinDcContinue() { Send("gameResult_screenDC_continue"); }
  // Sends milestone events, such as "every5game" after every fifth win, and "solved5" once. `total` is the
  // number of levels that the player has won.
  static void SendGamesWonMilestones(int total);

  // --- deep links and the device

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
  static void Send(std::string eventId) { platform::VardimontAnalytics::Create(std::move(eventId)).Send(); }
};

// Creates an event whose first parameters are the id and the difficulty of the level.
platform::VardimontAnalytics CreateLevelEvent(const char* eventId, const BoardModel& model,
                                              base::GameType gameType);

}  // namespace game
