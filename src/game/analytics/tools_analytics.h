// Sends analytics events about hints and the buttons next to the number pad.
#pragma once

#include "game/core/board/board_model.h"

namespace game {

struct HintsAnalytics {
  static void SendHintRequest(const BoardModel& model, base::GameType gameType);
  // `isRewardForAd` is true if the player got the hint for watching a video.
  static void SendHintAdd(const BoardModel& model, base::GameType gameType, bool isRewardForAd);
  // `hintType` is the solving technique, such as "hidden_pairs", or "default" for a hint without an
  // explanation.
  static void SendHintUse(const BoardModel& model, base::GameType gameType, std::string_view hintType);

  enum class Step { Next, Back, Apply };
  static void SendSmartHintNavi(const BoardModel& model, base::GameType gameType, Step step,
                                std::string_view hintType);
  static void SendSmartHintPromo();
};

// The events contain how often the button has been used in this level, so update the counter in `model`
// first.
struct ToolbarAnalytics {
  static void SendToolbarUndo(const BoardModel& model, base::GameType gameType);
  static void SendToolbarErase(const BoardModel& model, base::GameType gameType);
  static void SendToolbarPencil(const BoardModel& model, base::GameType gameType, bool isOn);
  static void SendToolbarFastModeEvent(const BoardModel& model, base::GameType gameType, int switchCount);
};

}  // namespace game
