// A page of the digits on an upright pad. How close together its keys stand may depend on how many digits the
// board has.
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
  // Without settings for it, the row stays as the layout has it.
  void Init(int maxValue, int index);

 private:
  std::vector<std::pair<int, ChuckSettings>> _settingsDict;
};

}  // namespace game
