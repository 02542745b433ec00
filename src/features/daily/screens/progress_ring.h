// A progress ring with rounded ends that fills clockwise.
#pragma once

#include "engine/draw/image.h"

namespace daily {

class DailyChallengeProgressRing final : public engine::Component {
 public:
  // Fields:
  //   back, fill
  //   end: a node that rotates with the progress
  //   graphic: all parts in the colour of the progress
  void Describe(engine::Fields& fields) override;
  void SetProgress(float progress);  // from 0 to 1; at 0, only the background is visible
  void SetColours(base::Colour filled, base::Colour back);

 private:
  base::Ref<engine::Image> _back;
  base::Ref<engine::Image> _fill;
  base::Ref<engine::Node> _endCap;
  std::vector<base::Ref<engine::Graphic>> _graphics;
};

}  // namespace daily
