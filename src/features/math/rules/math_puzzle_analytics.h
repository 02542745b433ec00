// Analytics events of the math puzzle. They contain the size of the board as the difficulty, such as
// "math_6x6". `levelId` is 0-based in these functions, but 1-based in the events.
#pragma once

#include "platform/analytics/vardimont_analytics.h"

namespace math {

struct MathPuzzleAnalytics {
  static void SendMathStartAnyGame(int fieldSize, int levelId) {
    CreateMathBaseEvent("g_start_anyGame", fieldSize, levelId).Send();
  }
  static void SendMathContinueGame(int fieldSize, int levelId) {
    CreateMathBaseEvent("g_game_continue", fieldSize, levelId).Send();
  }
  static void SendMathQuitGame(int fieldSize, int levelId) {
    CreateMathBaseEvent("g_game_quit", fieldSize, levelId).Send();
  }
  static void SendMathFinishAnyGame(int fieldSize, int levelId, unsigned time1S) {
    CreateMathBaseEvent("g_finish_anyGame", fieldSize, levelId).AddParam("time_1s", time1S).Send();
  }
  static void SendMathShowBannerFirst() {
    platform::VardimontAnalytics::Create("math_show_banner_first").Send();
  }

 private:
  static platform::VardimontAnalytics CreateMathBaseEvent(const char* eventId, int fieldSize, int levelId) {
    const std::string size = std::to_string(fieldSize);
    return platform::VardimontAnalytics::Create(eventId)
        .AddParam("levelId", levelId + 1)
        .AddParam("difficulty", "math_" + size + "x" + size);
  }
};

}  // namespace math
