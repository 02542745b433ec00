// The lake in the background of a win. The sun rises from it and lifts up what the player has won.
#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/device/device_specific.h"

namespace menu {

class WinLake final : public engine::Component {
 public:
  // Fields:
  //   centred: a list of the nodes that are centred below the prize
  //   prizeHeight: the distance from the horizon up to the prize
  void Describe(engine::Fields& fields) override;
  // Call this again when the prize has moved, so that the landscape scrolls together with it.
  void PlaceBelow(const engine::Node& prize);

 private:
  std::vector<base::Ref<engine::Node>> _centredNodes;
  ui::DeviceSpecificFloat _prizeHeight;
};

}  // namespace menu
