// Schedules a daily challenge reminder for each of the next seven days, usually at the time of day when the
// player last left the game.
#pragma once

#include "base/scope.h"
#include "features/daily/host.h"

namespace daily {

class DailyChallengeNotificationController {
 public:
  DailyChallengeNotificationController(IDailyChallengeNotificationAdapter& adapter,
                                       const ui::LocalizationController& localization);

  void OnNotificationRequest();
  // Returns `time` if it is between 10:00 and 22:00, otherwise 18:58 on the same day, so that no reminder
  // appears at night.
  static base::DateTime GetNotificationTime(base::DateTime time);

 private:
  IDailyChallengeNotificationAdapter& _adapter;
  const ui::LocalizationController& _localization;
  base::Scope _scope;
};

}  // namespace daily
