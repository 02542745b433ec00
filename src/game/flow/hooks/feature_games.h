// Interfaces through which the game calls optional features, such as the daily challenge and events. A
// feature adds its implementation to the service container. If there is none, the game works without the
// feature.
#pragma once

#include <array>
#include <map>
#include <string>

#include "base/geometry.h"
#include "game/core/play/level_services.h"

namespace game {

// Where the player opened the calendar. These names are sent to analytics.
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
  // Opens the calendar after a win. The star or picture of the won level can fly into the calendar from its
  // position on the win screen. `corners` are its corners in world coordinates.
  virtual void OpenCalendarFrom(const std::array<base::Vec2, 4>& /*corners*/, ShowCalendarPlacement placement,
                                const std::string& from) {
    OpenCalendar(placement, from);
  }
};

// Live events, such as the Team Race and the Croco Quest.
class ILiveEvents {
 public:
  virtual ~ILiveEvents() = default;
  // Opens the screen of the event whose level was played last. Returns false if there is none.
  virtual bool OpenEventScreen(const std::string& placement) = 0;
  virtual unsigned LastRequestedEventType() const = 0;  // 0 if no event level was requested
};

// Seasonal events implement this to be notified of what the player has completed.
class ISudokuAppStateListener {
 public:
  virtual ~ISudokuAppStateListener() = default;
  virtual void OnTutorialComplete() = 0;  // the player has closed the explanation of the rules
  virtual void OnAnyLevelComplete(base::GameType gameType) = 0;
};

// --- features that react to levels

// The stars that players earn by winning ordinary levels.
class IDifficultyProgressController : public ILevelObserver {
 public:
  virtual bool NeedShowStarsInLevel() const = 0;
  virtual int Streak() const = 0;
  virtual int GetTimeLimit(int levelId, base::LevelDifficulty difficulty) const = 0;  // in minutes
  virtual int TypeOfPopup() const = 0;  // which of two popup designs explains the stars
  virtual bool IsActive() const = 0;
};

// The player's rank and experience.
class IUserProgressManager {
 public:
  virtual ~IUserProgressManager() = default;
  virtual bool ShowsOnlyExperience() const = 0;  // no ranks
  // Returns how much experience a win earns at each difficulty.
  virtual std::map<base::LevelDifficulty, int> GetDifficultiesExperience() const = 0;
};
class ISudokuAvatarsController {
 public:
  virtual ~ISudokuAvatarsController() = default;
  virtual void ResetRewardPopups() = 0;
};

}  // namespace game
