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
  //   panorama: the picture of the hills and mountains
  //   sinking: the part of the sun that can sink into the water
  //   hands: the arms and hands, which fade out when the sun no longer moves together with the prize
  //   waterline: the sunlight on the water, which disappears when the sun sets
  //   bank, boats: the near shore and what swims in front of it; only visible if the lake is high enough
  //   minHeightWithBank: the bank is hidden if the lake is lower than this
  //   prizeHeight: the distance from the horizon up to a prize that the sun lifts up
  void Describe(engine::Fields& fields) override;
  // Call this again when the prize has moved, so that the landscape scrolls together with it.
  void PlaceBelow(const engine::Node& prize);
  // Moves the lake down until `upperEdge` no longer cuts off the mountains and the sun, multiplied by
  // `progress`. The widgets then scroll over the lake. The sun sets before they cover its face.
  void StayBelow(const engine::Node& upperEdge, const engine::Node& widgets, float progress);

 private:
  base::Ref<engine::Node> _hills;
  base::Ref<engine::Node> _panorama;
  base::Ref<engine::Node> _sun;
  base::Ref<engine::Node> _sinkingSun;
  base::Ref<engine::OpacityGroup> _hands;
  base::Ref<engine::Node> _waterline;
  base::Ref<engine::Node> _bank;
  base::Ref<engine::Node> _boats;
  ui::DeviceSpecificFloat _minHeightWithBank;
  ui::DeviceSpecificFloat _prizeHeight;
};

}  // namespace menu
