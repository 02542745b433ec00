// One layout of a level: the bar, the area for the board, and the number pad. Tablets have one for each
// orientation.
#pragma once

#include "game/screen/bar/in_game_bar_view.h"
#include "game/screen/board/interaction_provider.h"
#include "game/screen/pad/input_view_base.h"
#include "ui/controls/zoomable_pan.h"

namespace game {

class LevelGuiGameView final : public engine::Component {
 public:
  // Fields: gameArea (receives the touches on the board), bar, pad
  void Describe(engine::Fields& fields) override {
    fields("gameArea", _gameArea);
    fields("bar", _bar);
    fields("pad", _inputView);
  }

  engine::Node& GameArea() const { return *_gameArea; }
  InteractionProviderListener& GameAreaInteractionListener() const {
    return *_gameArea->Get<InteractionProviderListener>();
  }
  ui::ZoomablePan* ZoomablePan() const { return _gameArea->Get<ui::ZoomablePan>(); }
  InGameBarView& Bar() const { return *_bar; }
  InputViewBase& InputView() const { return *_inputView; }

 private:
  base::Ref<engine::Node> _gameArea;
  base::Ref<InGameBarView> _bar;
  base::Ref<InputViewBase> _inputView;
};

}  // namespace game
