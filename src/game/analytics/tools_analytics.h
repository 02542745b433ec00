// What the player does beside entering digits: hints and tools.
#pragma once

#include "game/core/board/board_model.h"

namespace game {

struct HintsAnalytics {
  static void SendHintRequest(const BoardModel& model, base::GameType gameType);
  // `forAds`: for a video that was watched.
  static void SendHintAdd(const BoardModel& model, base::GameType gameType, bool forAds);
  // `hintType`: the technique, such as "hidden_pairs", or "default" for a digit that was placed.
  static void SendHintUse(const BoardModel& model, base::GameType gameType, std::string_view hintType);

  enum class Step { Next, Back, Apply };
  static void SendSmartHintNavi(const BoardModel& model, base::GameType gameType, Step step,
                                std::string_view hintType);
  static void SendSmartHintPromo();
};

// Each after its counter has gone up.
struct ToolbarAnalytics {
  static void SendToolbarUndo(const BoardModel& model, base::GameType gameType);
  static void SendToolbarErase(const BoardModel& model, base::GameType gameType);
  static void SendToolbarPencil(const BoardModel& model, base::GameType gameType, bool isOn);
  static void SendToolbarFastModeEvent(const BoardModel& model, base::GameType gameType, int value);
};

}  // namespace game
