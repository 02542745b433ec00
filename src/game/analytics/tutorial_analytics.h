// Analytics events of the tutorials. Steps are 1-based, and times are in seconds.
#pragma once

#include "base/terms/game_terms.h"
#include "platform/analytics/vardimont_analytics.h"

namespace game {

enum class TutorialSource { Install = 0, HowToPlay = 1 };
constexpr auto NamesOf(TutorialSource) {
  return base::EnumNames<TutorialSource>(
      {{TutorialSource::Install, "install"}, {TutorialSource::HowToPlay, "howtoplay"}});
}

struct TutorialAnalytics {
  static void SendTutorialOpen(TutorialSource from, base::GameMode mode);
  static void SendTutorialStep(base::GameMode mode, float time, TutorialSource from, int step);
  static void SendTutorialBack(base::GameMode mode, float time, TutorialSource from, int step);
  static void SendTutorialSkip(base::GameMode mode, float time, TutorialSource from, int step);
  static void SendTutorialFinish(base::GameMode mode, float time, TutorialSource from);

  static std::string GetGameMode(base::GameMode mode);  // such as "classic" or "math_puzzle"
};

}  // namespace game
