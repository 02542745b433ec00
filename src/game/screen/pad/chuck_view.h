// A page of digit buttons, on the number pad of phones and tablets in portrait mode. The spacing between the
// buttons can depend on how many digits the board has, which is the `key` of the settings:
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
  // Applies the settings for a board with `digitCount` digits to this page. If there are none, the page keeps
  // the spacing of its layout.
  void Init(int digitCount, int pageIndex);

 private:
  std::vector<std::pair<int, ChuckSettings>> _settingsDict;
};

}  // namespace game
