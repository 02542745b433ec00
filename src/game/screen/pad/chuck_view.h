// A page of digit buttons on the number pad. Its spacing can depend on how many different digits the board
// uses. This example sets the padding for 16 digits:
//
//   <ChuckView> <settings key="16" padding="49 49 0 0"/> </ChuckView>
#pragma once

#include "engine/canvas/groups.h"

namespace game {

struct ChuckSettings {
  base::Insets Padding;
  float Spacing = 0;
  void Describe(engine::Fields& fields) {
    fields("padding", Padding);
    fields("spacing", Spacing);
  }
};

class ChuckView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("settings", _settingsDict); }
  // Applies the settings for a board with `digitCount` digits, if there are any. On boards with 16 digits,
  // the first page uses the settings for 9 digits.
  void Init(int digitCount, int pageIndex);

 private:
  std::vector<std::pair<int, ChuckSettings>> _settingsDict;
};

}  // namespace game
