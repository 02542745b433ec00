// What the frame asks of the features that have levels or follow them: the daily challenge, timed events,
// seasonal events. A feature binds itself under its interface; the frame does without while it does not
// exist.
#pragma once

#include <array>
#include <map>
#include <string>

#include "base/geometry.h"
#include "game/core/play/level_services.h"

namespace game {

// Where the player was when they opened the calendar. The numbers are sent.
enum class ShowCalendarPlacement {
  banner = 0,
  start_screen = 1,
  game_screen = 2,
  win_screen = 3,
  awards = 4
};
constexpr auto NamesOf(ShowCalendarPlacement) {
  using enum ShowCalendarPlacement;
  return base::EnumNames<ShowCalendarPlacement>({{banner, "banner"},
                                                 {start_screen, "start_screen"},
                                                 {game_screen, "game_screen"},
                                                 {win_screen, "win_screen"},
                                                 {awards, "awards"}});
}

class ISudokuDcController {
 public:
  virtual ~ISudokuDcController() = default;
  virtual void OpenCalendar(ShowCalendarPlacement placement, const std::string& from) = 0;
  // It may grow out of what was tapped, which lies at `corners` in the world.
  virtual void OpenCalendarFrom(const std::array<base::Vec2, 4>& /*corners*/, ShowCalendarPlacement placement,
                                const std::string& from) {
    OpenCalendar(placement, from);
  }
};

// Timed events such as the race of teams or the croco quest.
class IEventsCoreWrapper {
 public:
  virtual ~IEventsCoreWrapper() = default;
  // Of the event whose level was asked for last. False when there is none to open.
  virtual bool OpenEventScreen(const std::string& placement) = 0;
  virtual unsigned LastRequestedEventType() const = 0;  // 0: none
};

// Seasonal events.
class ISudokuAppStateListener {
 public:
  virtual ~ISudokuAppStateListener() = default;
  virtual void OnTutorialComplete() = 0;  // the rules of a mode were closed, in whatever way
  virtual void OnAnyLevelComplete(base::GameType gameType) = 0;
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

// The player's rank, or plain experience.
class IUserProgressManager {
 public:
  virtual ~IUserProgressManager() = default;
  virtual bool HasRanks() const = 0;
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
