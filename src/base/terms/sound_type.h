// The sounds of the game. A sound is found by the name of its value.
#pragma once

namespace base {

enum class SoundType {
  Button = 0,
  EditNote = 1,
  EditValue = 2,
  Erase = 3,
  Error = 4,
  Hint = 5,
  MagicWind = 6,
  PencilOn = 7,
  PencilOff = 8,
  Undo = 9,
  Win = 10,
  DailyChallengeClick = 11,
  DiffProgressStar = 12
};

}  // namespace base
