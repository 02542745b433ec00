// The pad of a tablet on its side: the tools above a square of digits that fills the rest of the column.
#pragma once

#include "engine/canvas/groups.h"
#include "game/screen/pad/input_view_base.h"

namespace game {

class LandscapeInputView final : public InputViewBase {
 public:
  // Those of the base; grid, spacing, spacingForGiant (of four columns or more), bar (the facts above, a
  // control as well)
  void Describe(engine::Fields& fields) override;
  void OnRectChanged() override;
  void CheckNumber(int number) const override;
  std::vector<engine::OpacityGroup*> GetControls() const override;

 protected:
  void ArrangeNumbers(int count) override;

 private:
  void FitGrid(int count);

  base::Ref<engine::Grid> _numbersContainer;
  base::Vec2 _spacing;
  base::Vec2 _spacingForGiant;
  base::Ref<engine::OpacityGroup> _inGameBarCanvas;
};

}  // namespace game
