// Something that a feature wants to tell the player over the main menu or the win screen, such as a new
// event. A ScreenPopupsResolver lets one of them speak at a time.
//
//   class TournamentsPopup final : public IPopup {
//     PopupPriority Priority() const override { return PopupPriority::Tournaments; }
//     bool TryShow() override { return _hasNews && Open(); }     // when it closes: PopupClosed.Invoke(*this)
//   };
#pragma once

#include "base/signal.h"

namespace menu {

// The higher goes first.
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
  virtual bool IsActive() const { return true; }  // takes part at all
  virtual void Init() {}
  // Opens its window if there is a reason to, and says whether it did.
  virtual bool TryShow() = 0;

  base::Signal<> ShowPopupRequest;  // it has a reason now
  base::Signal<IPopup&> PopupClosed;
};

}  // namespace menu
