// A bubble that explains why a cell can't be changed. Its arrow points at the cell. The position of the cell
// decides on which side the bubble appears, so that the bubble never leaves the board. The next touch
// anywhere closes the bubble and also has its normal effect.
#pragma once

#include "engine/canvas/canvas.h"
#include "game/core/board/board_terms.h"
#include "ui/texts/localized_text.h"

namespace game {

class InfoMessageController final : public engine::Component {
 public:
  // Fields: bubble (has an OpacityGroup and is hidden at first), arrow (points up), text
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  // `isClr` means that the player tried to erase the cell. `debugShow` shows the bubble without an animation
  // and doesn't hide it again.
  void Show(CellPosition cell, bool isConst, bool isClr, const engine::Node& cellNode,
            bool debugShow = false);
  void Close();
  bool IsShown() const { return _bubble->node().IsSelfActive(); }

  // The side of the bubble on which its arrow is.
  enum class AnimationDirection { Left, Right, Top, TopLeft, TopRight, Bottom, BottomLeft, BottomRight };
  static AnimationDirection DirectionOf(CellPosition cell);

 private:
  void PlaceArrow(AnimationDirection direction);
  void Play(base::Vec2 cell, base::Vec2 away);

  base::Ref<engine::OpacityGroup> _bubble;
  base::Ref<engine::Node> _arrow;
  base::Ref<ui::LocalizedText> _text;
  engine::Sequence _sequence;
};

}  // namespace game
