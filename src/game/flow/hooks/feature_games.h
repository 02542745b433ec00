// What the kinds of games ask of the features that they belong to: the daily challenge, timed events,
// seasonal events. A feature binds itself under its interface; while it does not exist its levels fall back
// to what an ordinary game does.
#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>

#include "base/geometry.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/core/play/level_services.h"
#include "game/flow/kinds/level_meta_infos.h"

namespace ui {
class WindowsManager;
}

namespace game {

// Where the player was when they opened the calendar. The numbers are sent.
enum class ShowCalendarPlacement {
  banner = 0,
  start_screen = 1,
  game_screen = 2,
  win_screen = 3,
  awards = 4
};

class ISudokuDcController {
 public:
  virtual ~ISudokuDcController() = default;
  virtual void OpenCalendar(ShowCalendarPlacement placement, const std::string& from) = 0;
  // It may grow out of what was tapped, which lies at `corners` in the world.
  virtual void OpenCalendarFrom(const std::array<base::Vec2, 4>& /*corners*/, ShowCalendarPlacement placement,
                                const std::string& from) {
    OpenCalendar(placement, from);
  }
  // The windows of the menu; none while another scene is there.
  virtual void SetStartScreenWindowsManager(ui::WindowsManager* windows) = 0;

  virtual void OnLevelStarted(base::DateTime date, float progress, PlayClickSource source) = 0;
  virtual void OnLevelProgressChanged(base::DateTime date, float progress) = 0;
  virtual void OnLevelFailed(base::DateTime date, float progress) = 0;
  virtual void OnLevelCompleted(base::DateTime date, float progress) = 0;
};

// Timed events such as the race of teams or the croco quest.
class IEventsCoreWrapper {
 public:
  virtual ~IEventsCoreWrapper() = default;
  // Of the event whose level was asked for last. False when there is none to open.
  virtual bool OpenEventScreen(const std::string& placement) = 0;
  virtual unsigned LastRequestedEventType() const = 0;  // 0: none
  virtual bool IsEventFinished(unsigned eventId) const = 0;

  virtual void OnLevelStarted(const EventsLevelInfo& info) = 0;
  virtual void OnLevelProgressChanged(const EventsLevelInfo& info, float progress) = 0;
  virtual void OnLevelCompleted(const EventsLevelInfo& info, const LevelData& data) = 0;
  virtual void OnLevelFailed(const EventsLevelInfo& info, float secondsPlayed) = 0;
};

// A lost level of the croco quest counts only once the player has left it without a second chance, be it
// after a restart of the application.
class ICrocoQuestCache {
 public:
  struct Fail {
    EventsLevelInfo Info;
    float SecondsPlayed = 0;
  };
  virtual ~ICrocoQuestCache() = default;
  virtual void CacheFail(const Fail& fail) = 0;
  virtual std::optional<Fail> CachedFail() = 0;
  virtual void ClearCachedFail() = 0;
};

// Seasonal events.
class ILiveOpsController {
 public:
  enum class EventType { map = 0, postcard = 1 };
  virtual ~ILiveOpsController() = default;
  // False when there is no event to show.
  virtual bool OpenLiveOpsScreenFromWinScreen() = 0;
  virtual bool OpenLiveOpsScreenFromGame() = 0;
  virtual std::optional<EventType> CurrentEventType() const = 0;
  virtual void SetStartScreenWindowsManager(ui::WindowsManager* windows) = 0;
};
class ISudokuAppStateListener {
 public:
  virtual ~ISudokuAppStateListener() = default;
  virtual void OnTutorialComplete() = 0;  // the rules of a mode were closed, in whatever way
  virtual void OnAnyLevelComplete(base::GameType gameType) = 0;
  virtual void OnLiveOpsLevelStarted(const LiveOpsLevelInfo& info) = 0;
  virtual void OnLiveOpsLevelProgressChanged(const std::string& levelId, float progress) = 0;
  virtual void OnLiveOpsLevelFailed(const LiveOpsLevelInfo& info, float progress, int secondsPlayed) = 0;
  virtual void OnLiveOpsLevelComplete(const LiveOpsLevelInfo& info, float progress, int secondsPlayed,
                                      const SudokuAnalytics::Boosters& usedBoosters) = 0;
};

// --- what a level means to features

// The stars that a difficulty is won with: it goes along with each classic level.
class IDiffProgressController : public ILevelCompanion {
 public:
  virtual bool NeedShowStarsInLevel() const = 0;
  virtual int Streak() const = 0;
  virtual int GetTimeLimit(int levelId, base::LevelDifficulty difficulty) const = 0;  // minutes
  virtual int TypeOfPopup() const = 0;  // which of the two that tell of them
  virtual bool IsActive() const = 0;
};

// The player's rank.
class IUserProgressManager {
 public:
  virtual ~IUserProgressManager() = default;
  virtual std::map<base::LevelDifficulty, int> GetDifficultiesExperience() const = 0;  // what a win earns
};
// The promotion of another application, offered after some wins.
class ICrossPromoController {
 public:
  enum class TriggerType { LevelsWin = 0, BrambleWin = 1 };
  virtual ~ICrossPromoController() = default;
  virtual void SaveLevelsWin(TriggerType trigger, int count) = 0;
};
class ISudokuAvatarsController {
 public:
  virtual ~ISudokuAvatarsController() = default;
  virtual void ResetRewardPopups() = 0;
};

}  // namespace game
