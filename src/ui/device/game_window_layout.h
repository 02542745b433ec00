// Arranges the parts of the game window side by side on tablets in landscape orientation. The board is
// square, so it doesn't request more width than it can use.
#pragma once

#include <optional>
#include <vector>

#include "engine/canvas/groups.h"

namespace ui {

class GameWindowLayoutTabletLandscape final : public engine::LinearLayout {
 public:
  GameWindowLayoutTabletLandscape() : LinearLayout(engine::Axis::Horizontal) {}
  // Fields: board, expandElements; plus those of LinearLayout
  void Describe(engine::Fields& fields) override;
  void Arrange(engine::Axis axis) override;

 protected:
  engine::RequestedSize SizeOf(const engine::Node& child, engine::Axis axis) const override;

 private:
  engine::RequestedSize GetSizeWithExpansion(const engine::Node& child, engine::Axis axis) const;
  float GetMaxLengthOfSquareBoard(engine::Axis axis, const engine::RequestedSize& boardSize) const;
  float GetLengthInsidePadding(engine::Axis axis) const;

  base::Ref<engine::Node> _board;
  std::vector<base::Ref<engine::Node>> _expandElements;  // these share the remaining width
  std::optional<engine::Axis> _axisBeingArranged;        // only set while Arrange runs
};

}  // namespace ui
