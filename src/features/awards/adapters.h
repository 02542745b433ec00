// Lets the awards gallery play sounds and open the daily challenge's calendar.
#pragma once

namespace awards {

enum class AwardsSoundPlacements { click = 0 };

class IAwardsAdapterSounds {
 public:
  virtual ~IAwardsAdapterSounds() = default;
  virtual void SoundRequest(AwardsSoundPlacements placement) = 0;
};

class IAwardsAdapterChallenges {
 public:
  virtual ~IAwardsAdapterChallenges() = default;
  virtual bool OpenCalendar(int year, int month) = 0;
};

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
