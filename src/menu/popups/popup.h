// A message that a feature shows over the main menu or the win screen, for example about a new event. Only
// one is shown at a time.
//
//   class TournamentsPopup final : public IPopup {
//     PopupPriority Priority() const override { return PopupPriority::Tournaments; }
//     bool TryShow() override { return _hasNews && Open(); }     // when it closes: PopupClosed.Invoke(*this)
//   };
#pragma once

#include "base/signal.h"

namespace menu {

// If several popups have something to show, the one with the highest number is shown.
enum class PopupPriority {
  LiveOps = 1,
  EventsCore = 2,
  CrossPromo = 3,
  CrocoQuest = 4,
  UserProgress = 5,
  Tournaments = 6,
  SudokuOfTheDay = 7,
  DeleteDifficulties = 8,

  AvatarsWinScreen = 101,
  RateUsWinScreen = 102,
  UnlockDifficultyWinScreen = 103,
  CrossPromoWinScreen = 104,
  EventsCoreWinScreen = 105
};

class IPopup {
 public:
  virtual ~IPopup() = default;
  virtual PopupPriority Priority() const = 0;
  virtual bool IsActive() const { return true; }  // returns false if the popup must not be shown at all
  virtual void Init() {}
  // Opens the popup's window if there is something to show. Returns true if it was opened.
  virtual bool TryShow() = 0;

  base::Signal<> ShowPopupRequest;  // raised when there is something to show
  base::Signal<IPopup&> PopupClosed;
};

}  // namespace menu
