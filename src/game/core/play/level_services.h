// What a running level asks of the game around it. Each interface is implemented by whoever owns the
// answer: saves, statistics, analytics, the screens of a game type.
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

// What the game type of the level (ordinary, daily, event) does with it.
class IGameTypeController {
 public:
  virtual ~IGameTypeController() = default;
  virtual void SaveLevelProgress(BoardModel& model) = 0;
  virtual std::optional<LevelProgress> LoadLevelProgress() = 0;
  virtual void ClearLevelProgress() = 0;
  virtual void OnLevelProgressChanged(float progress) = 0;  // share of right cells, 0 to 1
  virtual void OnLevelFailed(float progress) = 0;
  virtual void UpdateTotalFinishedLevels() = 0;
  virtual void OnLevelCompleted() = 0;
  virtual void AddCompletedLevel(BoardModel& model) = 0;
  // What `note` has anybody write to files outlives a kill from here on, and waits for the disk only once.
  virtual void WriteTogether(const std::function<void()>& note) { note(); }
  virtual void Flush() {}  // what was stored in the database outlives a power cut from here on
  // What `write` stores is kept whole or not at all.
  virtual void InOneTransaction(const std::function<void()>& write) { write(); }
};

// The record of games that were begun and not won.
class IStartedLevels {
 public:
  virtual ~IStartedLevels() = default;
  virtual void AddStartedLevel(const LevelConfig& config, base::GameType gameType) = 0;
  virtual void RemoveLastStartedLevel(int levelId, base::GameType gameType) = 0;
};

// A lost game that the trends do not know yet, because a second chance may still follow.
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

// The trend that the statistics now show for games of this kind.
struct CurrentTrend {
  std::string AnalyticsId;
  std::variant<int, float, std::string> TrendParameter = 0;
  std::string Description;  // for the player, with tags
};
class ITrends : public ITrendEventObserver {
 public:
  virtual std::optional<CurrentTrend> TryGetCurrentTrend(base::GameType type, base::GameMode mode,
                                                         base::LevelDifficulty difficulty) = 0;
  // The player was shown it.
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
  virtual void SendAutocomplete(const LevelConfig& config, AutocompleteType type, int count, int seconds) = 0;
  virtual void SendScreen(std::string_view screen, std::string_view from) = 0;
  virtual void SendScreenAction(std::string_view screen, std::string_view action) = 0;
};

// A feature that goes along with a level from its start to its end.
class ILevelCompanion {
 public:
  virtual ~ILevelCompanion() = default;
  virtual void Subscribe(LevelController& level, base::GameType gameType) = 0;
  virtual void Unsubscribe() = 0;
};

struct LevelServices {
  base::GlobalSignals& Signals;
  base::ISettings& Settings;
  const IGameplayRules& Rules;
  IGameTypeController& GameType;
  IStartedLevels& StartedLevels;
  ILastGameResultStore& LastGameResult;
  ITrends* Trends;  // none: there are no statistics
  ILevelReports& Reports;
  LevelEventsProvider& Events;
  const ScoreHandlersSettings& ScoreSettings;
  ILevelCompanion* FastMode = nullptr;
  ILevelCompanion* DiffProgress = nullptr;  // classic only
};

}  // namespace game
