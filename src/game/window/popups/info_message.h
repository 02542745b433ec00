// The bubble at a cell that says why it can't be changed. Its arrow points at the cell; where the bubble
// stands follows from the place of the cell, so that it never leaves the board. The next press closes it, and
// reaches what lies there.
#pragma once

#include "engine/canvas/canvas.h"
#include "game/core/board/board_terms.h"
#include "ui/texts/localized_text.h"

namespace game {

class InfoMessageController final : public engine::Component {
 public:
  // bubble (with an OpacityGroup; hidden at first), arrow (pointing up), text
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  // `isClr`: it was to be emptied. `cellNode`: where the cell lies. With `debugShow` it is there at once, and
  // stays.
  void Show(CellPosition cell, bool isConst, bool isClr, const engine::Node& cellNode,
            bool debugShow = false);
  void Close();
  bool IsShown() const { return _bubble->node().IsSelfActive(); }

  // The side of the bubble that carries the arrow.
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
