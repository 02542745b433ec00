// The life of a game, from its first start to its end, and the board's messages.
//
//   SudokuAnalytics::SendPauseOnAnyGame(model, gameType);
#pragma once

#include "game/core/board/board_model.h"
#include "platform/analytics/sudoku_analytics.h"

namespace core {
class IDataProvider;
}

namespace game {

struct SudokuAnalytics : platform::SudokuAnalytics {
  // "1042_Hard_Killer_Default"
  static std::string GetGameId(const LevelConfig& config, base::GameType gameType);
  // From now on every event carries it.
  static void SetGameId(const LevelConfig& config, base::GameType gameType);

  // `from`: the screen that started the game.
  static void SendStartAnyGame(const BoardModel& model, base::GameType gameType, std::string_view from,
                               bool mistakeState, bool checkState);
  // Tells how long ago the player quit this level; `store` remembers it from SendQuitGame.
  static void SendContinueGame(const BoardModel& model, std::string_view from, base::GameType gameType,
                               const core::IDataProvider& store);
  static void SendQuitGame(const BoardModel& model, base::GameType gameType, core::IDataProvider& store);
  static void SendLoseGame(const BoardModel& model, base::GameType gameType, FailReason reason);
  static void SendPauseOnAnyGame(const BoardModel& model, base::GameType gameType);
  // `type`: "resume" or "back".
  static void SendPauseOffAnyGame(const BoardModel& model, base::GameType gameType, bool interShown,
                                  std::string_view type);
  static void SendSecondChanceTap(const BoardModel& model, base::GameType gameType);
  static void SendUserProgressCondition();

  static void SendStartMessage(const BoardModel& model, base::GameType gameType, float winRate);
  // Why an action on a cell was refused: the cell's kind ("solved") and the action ("erase").
  static void SendBubbleShow(const BoardModel& model, base::GameType gameType, std::string_view type,
                             std::string_view reason);

  // What a won level tells the event modules: counters by name, as texts.
  using Boosters = std::vector<std::pair<std::string, std::string>>;
  static Boosters GetUsedBoosters(const LevelAnalyticsData& analytics, bool isSupportedTime);
};

// An event that begins with the level and its difficulty.
platform::VardimontAnalytics LevelEvent(const char* eventId, const BoardModel& model,
                                        base::GameType gameType);

}  // namespace game
