// The two ways by which the gallery reaches the game.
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
  // Closes the gallery. False while there is no ICalendar; then it stays.
  bool OpenCalendar(int year, int month) override;
};

}  // namespace awards
