// The lake in the background of a win. The sun rises from it and lifts up what the player has won.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/device/device_specific.h"

namespace menu {

class WinLake final : public engine::Component {
 public:
  // Fields:
  //   hills, sun: are centred below the prize
  //   bank, boats: the near shore and what swims in front of it; only visible if the lake is high enough
  //   minHeightWithBank: the bank is hidden if the lake is lower than this
  //   prizeHeight: the distance from the horizon up to a prize that the sun lifts up
  void Describe(engine::Fields& fields) override;
  // Call this again when the prize has moved, so that the landscape scrolls together with it. If the sun
  // doesn't lift up the prize, the horizon is directly below the prize.
  void PlaceBelow(const engine::Node& prize, bool isLifted = true);

 private:
  base::Ref<engine::Node> _hills;
  base::Ref<engine::Node> _sun;
  base::Ref<engine::Node> _bank;
  base::Ref<engine::Node> _boats;
  ui::DeviceSpecificFloat _minHeightWithBank;
  ui::DeviceSpecificFloat _prizeHeight;
};

}  // namespace menu
