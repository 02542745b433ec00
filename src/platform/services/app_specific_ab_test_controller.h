// Converts the player's groups in this game's A/B tests into settings.
#pragma once

#include "platform/services/vard_ab_controller.h"

namespace platform {

class AppSpecificAbTestController {
 public:
  explicit AppSpecificAbTestController(const IVardAbController& ab) : _ab(ab) {}

  bool IsMathPuzzleEnabled() const;
  bool IsMathPuzzleActionListEnabled() const;
  bool IsNumberFirstInput2Enabled() const;
  bool IsSudokuOfTheDayNewEnabled() const;
  int DiffProgressType() const;  // 0: off; 1 and 2: by stars; 3: by completed levels
  // Returns false for players who have updated from an older version of the game.
  bool IsNewUser() const;

  // Values that were fixed when their A/B tests ended.
  static constexpr int UserProgressTypeForNewUsers = 0;
  static constexpr int UserProgress1TypeForNewUsers = 0;
  static constexpr bool IsStyleEnabled = false;
  static constexpr bool IsScoreAnimationEnabled = false;

 private:
  // The groups in old A/B tests show whether the player has used an older version.
  bool HasPlayedOldTabletVersion() const;
  bool HasPlayedOldPhoneVersion() const;

  const IVardAbController& _ab;
};

}  // namespace platform
