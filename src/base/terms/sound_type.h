// The game's sounds. Each value has the same name as its sound file.
#pragma once

#include "base/enum_names.h"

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

constexpr auto NamesOf(SoundType) {
  using enum SoundType;
  return EnumNames<SoundType>({{Button, "Button"},
                               {EditNote, "EditNote"},
                               {EditValue, "EditValue"},
                               {Erase, "Erase"},
                               {Error, "Error"},
                               {Hint, "Hint"},
                               {MagicWind, "MagicWind"},
                               {PencilOn, "PencilOn"},
                               {PencilOff, "PencilOff"},
                               {Undo, "Undo"},
                               {Win, "Win"},
                               {DailyChallengeClick, "DailyChallengeClick"},
                               {DiffProgressStar, "DiffProgressStar"}});
}

}  // namespace base
