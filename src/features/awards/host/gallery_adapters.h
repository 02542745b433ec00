// Lets the awards gallery play sounds and open the daily challenge's calendar.
#pragma once

#include "features/awards/host.h"

namespace awards {

class SudokuAwardsAdapterSounds final : public IAwardsAdapterSounds {
 public:
  void SoundRequest(AwardsSoundPlacements placement) override;
};

class SudokuAwardsAdapterChallenges final : public IAwardsAdapterChallenges {
 public:
  // Closes the gallery and opens the calendar. If there is no calendar, returns false and keeps the gallery
  // open.
  bool OpenCalendar(int year, int month) override;
};

}  // namespace awards
