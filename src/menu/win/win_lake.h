// The lake in the background of a win. The sun rises from it and lifts up what the player has won.
#pragma once

#include "engine/canvas/opacity_group.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/device/device_specific.h"

namespace menu {

class WinLake final : public engine::Component {
 public:
  // Fields:
  //   hills, sun: are centred below the prize
  //   sinking: the part of the sun that can sink into the water
  //   hands: the arms and hands, which fade out when the sun sinks
  //   bank, boats: the near shore and what swims in front of it; only visible if the lake is high enough
  //   minHeightWithBank: the bank is hidden if the lake is lower than this
  //   prizeHeight: the distance from the horizon up to a prize that the sun lifts up
  void Describe(engine::Fields& fields) override;
  // Call this again when the prize has moved, so that the landscape scrolls together with it.
  void PlaceBelow(const engine::Node& prize);
  // Lets the sun sink into the water as far as it would otherwise reach above `upperEdge`, multiplied by
  // `progress`. Without this, the title of a scrolled list would cut off the sun's face.
  void SinkSunBelow(const engine::Node& upperEdge, float progress);

 private:
  base::Ref<engine::Node> _hills;
  base::Ref<engine::Node> _sun;
  base::Ref<engine::Node> _sinkingSun;
  base::Ref<engine::OpacityGroup> _hands;
  base::Ref<engine::Node> _bank;
  base::Ref<engine::Node> _boats;
  ui::DeviceSpecificFloat _minHeightWithBank;
  ui::DeviceSpecificFloat _prizeHeight;
};

}  // namespace menu
