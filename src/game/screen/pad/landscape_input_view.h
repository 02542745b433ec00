// The number pad of a tablet in landscape orientation: tools above a grid of digits.
#pragma once

#include "engine/canvas/groups.h"
#include "game/screen/pad/input_view_base.h"

namespace game {

class LandscapeInputView final : public InputViewBase {
 public:
  // Fields: grid, spacing, spacingForGiant (for four or more columns), bar (above the tools); plus those of
  // the base class
  void Describe(engine::Fields& fields) override;
  void OnRectChanged() override;
  void LogIfButtonMissing(int number) const override;
  std::vector<engine::OpacityGroup*> GetControls() const override;

 protected:
  void ArrangeNumbers(int digitCount) override;

 private:
  void ResizeGrid(int digitCount);

  base::Ref<engine::Grid> _numbersContainer;
  base::Vec2 _spacing;
  base::Vec2 _spacingForGiant;
  base::Ref<engine::OpacityGroup> _inGameBarCanvas;
};

}  // namespace game
