// The interfaces through which a running level uses the rest of the game.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <variant>

#include "base/terms/global_signals.h"
#include "base/terms/settings.h"
#include "game/core/autocomplete/autocomplete_sequence.h"
#include "game/core/board/board_model.h"
#include "game/core/level/level_progress.h"
#include "game/core/play/gameplay_rules.h"
#include "game/core/play/level_events_provider.h"
#include "game/core/play/score_handler.h"
#include "game/core/play/trend_registrant.h"

namespace game {

class LevelController;

// Saves the level and handles its result. How this is done depends on whether it is an ordinary level, a
// daily challenge or part of an event.
class IGameTypeController {
 public:
  virtual ~IGameTypeController() = default;
  virtual void SaveLevelProgress(BoardModel& model) = 0;
  virtual std::optional<LevelProgress> LoadLevelProgress() = 0;
  virtual void ClearLevelProgress() = 0;
  // `progress` is the fraction of cells that are correct, from 0 to 1. After a loss, OnLevelFailed() receives
  // this fraction, and OnLevelProgressChanged() receives 0.
  virtual void OnLevelProgressChanged(float progress) = 0;
  virtual void OnLevelFailed(float progress) = 0;
  virtual void UpdateTotalFinishedLevels() = 0;
  virtual void OnLevelCompleted() = 0;
  virtual void AddCompletedLevel(BoardModel& model) = 0;
  // Runs `changePlayerData`, then writes all changed files of the player's data, so that the changes survive
  // if the game is killed.
  virtual void BatchWrites(const std::function<void()>& changePlayerData) { changePlayerData(); }
  // Writes all database changes to the disk, so that they survive a power failure.
  virtual void Flush() {}
  // Runs `saveChanges` in a database transaction, if there is a database.
  virtual void InOneTransaction(const std::function<void()>& saveChanges) { saveChanges(); }
};

// Stores the levels that the player started but didn't win.
class IStartedLevels {
 public:
  virtual ~IStartedLevels() = default;
  virtual void AddStartedLevel(const LevelConfig& config, base::GameType gameType) = 0;
  virtual void RemoveLastStartedLevel(int levelId, base::GameType gameType) = 0;
};

// The last level, if the player lost it or gave it up. It only ends a winning streak when the next level is
// opened, because the player may still get a second chance.
struct LastGameResult {
  base::GameType GameType = base::GameType::Default;
  base::GameMode GameMode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  bool IsWin = false;
  friend bool operator==(const LastGameResult&, const LastGameResult&) = default;
};
class ILastGameResultStore {
 public:
  virtual ~ILastGameResultStore() = default;
  virtual std::optional<LastGameResult> Load() = 0;
  virtual void Store(std::optional<LastGameResult> result) = 0;
};

// A message about the player's results, such as a new best time, to show after a win.
struct CurrentTrend {
  std::string AnalyticsId;
  std::variant<int, float, std::string> TrendParameter = 0;
  std::string Description;  // the text shown to the player, with formatting tags
};
class ITrends : public ITrendEventObserver {
 public:
  virtual std::optional<CurrentTrend> TryGetCurrentTrend(base::GameType type, base::GameMode mode,
                                                         base::LevelDifficulty difficulty) = 0;
  // Call this when the trend is shown to the player.
  virtual void SetLastSelectedTrend(base::GameType, base::GameMode, base::LevelDifficulty,
                                    const CurrentTrend&) {}
};

class ILevelReports {
 public:
  virtual ~ILevelReports() = default;
  struct Finish {
    base::GameType GameType = base::GameType::Default;
    CurrentTrend Trend;
    bool IsStartMessageShown = false;
    bool MistakesLimit = false;
    bool AutoCheckMistakes = false;
  };
  virtual void SendFinishAnyGame(BoardModel& model, const Finish& finish) = 0;
  virtual void SendAutocomplete(const LevelConfig& config, AutocompleteType type, int sequenceCount,
                                int playSeconds) = 0;
  virtual void SendScreen(std::string_view screen, std::string_view previousScreen) = 0;
  virtual void SendScreenAction(std::string_view screen, std::string_view action) = 0;
};

// A feature that observes a level from start to finish.
class ILevelObserver {
 public:
  virtual ~ILevelObserver() = default;
  virtual void Subscribe(LevelController& level, base::GameType gameType) = 0;
  virtual void Unsubscribe() = 0;
};

struct LevelServices {
  base::GlobalSignals& Signals;
  base::ISettings& Settings;
  const IGameplayRules& Rules;
  IGameTypeController& GameTypeController;
  IStartedLevels& StartedLevels;
  ILastGameResultStore& LastGameResult;
  ITrends* Trends;  // null if the feature `trends` is missing
  ILevelReports& Reports;
  LevelEventsProvider& Events;
  const ScoreHandlersSettings& ScoreSettings;
  ILevelObserver* FastMode = nullptr;
  ILevelObserver* DiffProgress = nullptr;  // only used for classic levels
};

}  // namespace game
