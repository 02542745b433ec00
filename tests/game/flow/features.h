// Saves and features that only write down what they are asked to do.
#pragma once

#include "game/flow/hooks/feature_games.h"
#include "game/levels/save_managers.h"
#include "tests/game/core/boards.h"

namespace game::tests {

using base::DateTime;
using base::GameType;
using base::LevelDifficulty;
using Log = std::vector<std::string>;

// Saved games, each of which is still there when it is asked for.
inline LevelProgress MakeProgress() {
  // Sets just the level and leaves the other fields at their defaults. The loading functions wrap
  // this in an optional, so their callers find a saved game.
  return {.Level = MakeConfig(GameMode::Classic)};
}

// Stands in for both the saved games and the history of played levels. Both write to one log,
// which shows their order: a replaced game is first "abandoned" and then cleared. A saved game
// exists for each mode and difficulty, so a strategy that starts a new game has an old one to give
// up.
struct Ordinary final : IProgressSaveManager, ICommonSaveManager {
  explicit Ordinary(Log& heard) : log(heard) {}
  bool LevelProgressExists(GameMode, LevelDifficulty) override { return true; }
  void SaveLevelProgress(const IBoardModel&) override { log.push_back("save"); }
  std::optional<LevelProgress> LoadLevelProgress(GameMode) override { return MakeProgress(); }
  void ClearSavedProgress(GameMode) override { log.push_back("clear"); }
  void AddStartedLevel(const LevelConfig&, GameType type) override {
    // The name of the type is logged because ordinary games and daily challenges both end up here,
    // as "abandoned Default" and "abandoned DailyChallenge".
    log.push_back("abandoned " + std::string(base::NameOf(type)));
  }
  // Leaves no entry, so a test that compares the log neither demands nor forbids this call.
  void RemoveLastStartedLevel(int, GameType) override {}
  void AddCompletedLevel(const IBoardModel&) override { log.push_back("add completed"); }
  std::optional<LevelDifficulty> TryGetLastSavedDifficulty(GameMode) override { return {}; }
  void ClearAllData() override {}
  // Belongs to the test and must outlive this object. Sharing one log between several of these
  // types is what makes the order of calls across features visible.
  Log& log;
};

// Records what happens to a daily challenge, but not its day or progress: those arguments are
// dropped. The entries contain the word "day", which keeps them apart from those of ordinary games
// in the same log.
struct Days final : ISudokuDcController, IDcSaveManager {
  explicit Days(Log& heard) : log(heard) {}
  void OpenCalendar(ShowCalendarPlacement placement, const std::string& from) override {
    // The placement is written as its number, so a placement with the value 1 opened from "menu"
    // gives "calendar 1 menu".
    log.push_back("calendar " + std::to_string(static_cast<int>(placement)) + " " + from);
  }
  void SetStartScreenWindowsManager(ui::WindowsManager*) override {}
  void OnLevelStarted(DateTime, float, PlayClickSource) override { log.push_back("day started"); }
  void OnLevelProgressChanged(DateTime, float) override { log.push_back("day progress"); }
  void OnLevelFailed(DateTime, float) override { log.push_back("day failed"); }
  void OnLevelCompleted(DateTime, float) override { log.push_back("day completed"); }
  void SaveDcLevelProgress(DateTime, const IBoardModel&) override { log.push_back("save day"); }
  std::optional<LevelProgress> LoadDcLevelProgress(DateTime) override { return MakeProgress(); }
  // push_back returns nothing, so the comma operator is what makes true the result after the entry
  // was written.
  bool ClearDcProgress(DateTime) override { return log.push_back("clear day"), true; }
  void AddCompletedDcLevel(const IBoardModel&, DateTime) override { log.push_back("add day"); }
  Log& log;
};

// Covers the event itself, the failure that is held back for a croco quest, and the saved event
// games. With one log for the three, a test can check that a held failure is dropped before the
// completion is told.
struct Events final : IEventsCoreWrapper, ICrocoQuestCache, ILiveOpsSaveManager {
  explicit Events(Log& heard) : log(heard) {}
  bool OpenEventScreen(const std::string& from) override {
    // Without a running event the result is false and nothing is logged, so a refused attempt
    // can't be mistaken for an opened screen.
    if (isRunning) log.push_back("event " + from);
    return isRunning;
  }
  unsigned LastRequestedEventType() const override { return EventsLevelInfo::TeamRace; }
  // The exact opposite of isRunning, whatever event is asked for.
  bool IsEventFinished(unsigned) const override { return !isRunning; }
  void OnLevelStarted(const EventsLevelInfo&) override { log.push_back("event started"); }
  void OnLevelProgressChanged(const EventsLevelInfo&, float) override { log.push_back("event progress"); }
  void OnLevelCompleted(const EventsLevelInfo&, const LevelData&) override {
    log.push_back("event completed");
  }
  void OnLevelFailed(const EventsLevelInfo&, float) override { log.push_back("event failed"); }
  void CacheFail(const Fail& fail) override {
    log.push_back("hold failure");
    held = fail;
  }
  std::optional<Fail> CachedFail() override { return held; }
  // Writes its entry even if nothing is held. This is why a croco quest that is taken up again and
  // then won shows "drop failure" twice.
  void ClearCachedFail() override {
    log.push_back("drop failure");
    held.reset();
  }
  void SaveLiveOpsLevelProgress(int event, const IBoardModel&, const std::string& level) override {
    // The number and the level are joined without a space: event 5 with level "a" gives "save 5a".
    log.push_back("save " + std::to_string(event) + level);
  }
  std::optional<LevelProgress> LoadLiveOpsLevelProgress(int, const std::string&) override {
    return MakeProgress();
  }
  // Passes on to the overload below, so either form leaves exactly one entry.
  bool ClearLiveOpsProgress(int event) override { return ClearLiveOpsProgress(event, ""); }
  bool ClearLiveOpsProgress(int event, const std::string& level) override {
    log.push_back("clear " + std::to_string(event) + level);
    return true;
  }
  Log& log;
  bool isRunning = true;
  // Empty until CacheFail stores a failure, and empty again after ClearCachedFail.
  std::optional<Fail> held;
};

// Records both the calls about seasonal levels and the message that a level of any type was
// completed.
struct Seasons final : ISudokuAppStateListener, ILiveOpsController {
  explicit Seasons(Log& heard) : log(heard) {}
  bool OpenLiveOpsScreenFromWinScreen() override { return Open("season from win"); }
  bool OpenLiveOpsScreenFromGame() override { return Open("season from game"); }
  // Shared by both ways to open the screen, which differ only in the text they log. Returns false
  // without an entry if no season is running.
  bool Open(const char* how) {
    if (isRunning) log.push_back(how);
    return isRunning;
  }
  std::optional<EventType> CurrentEventType() const override { return EventType::postcard; }
  void SetStartScreenWindowsManager(ui::WindowsManager*) override {}
  void OnTutorialComplete() override {}
  // Games of other kinds are reported here too, so the type is part of the entry: an ordinary win
  // gives "any Default".
  void OnAnyLevelComplete(GameType type) override { log.push_back("any " + std::string(base::NameOf(type))); }
  void OnLiveOpsLevelStarted(const LiveOpsLevelInfo&) override { log.push_back("season started"); }
  void OnLiveOpsLevelProgressChanged(const std::string&, float) override { log.push_back("season progress"); }
  void OnLiveOpsLevelFailed(const LiveOpsLevelInfo&, float, int) override { log.push_back("season failed"); }
  void OnLiveOpsLevelComplete(const LiveOpsLevelInfo&, float, int,
                              const SudokuAnalytics::Boosters&) override {
    log.push_back("season completed");
  }
  Log& log;
  bool isRunning = true;
};

// Adds "puzzle" to its entries, since a plain "save" or "clear" would look like one from the
// ordinary saved games.
struct PuzzleOfTheDay final : ISudokuOfTheDaySaveManager {
  explicit PuzzleOfTheDay(Log& heard) : log(heard) {}
  void SaveLevelProgress(const IBoardModel&) override { log.push_back("save puzzle"); }
  std::optional<LevelProgress> LoadLevelProgress() override { return MakeProgress(); }
  void ClearSavedProgress() override { log.push_back("clear puzzle"); }
  Log& log;
};

}  // namespace game::tests
