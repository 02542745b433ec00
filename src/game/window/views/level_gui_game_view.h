// One layout of a level: its bar, the sheet of paper that the board fills, and its number pad. A phone
// has one; a tablet has one for each orientation, and shows the one that fits.
#pragma once

#include "game/screen/bar/in_game_bar_view.h"
#include "game/screen/board/interaction_provider.h"
#include "game/screen/pad/input_view_base.h"
#include "ui/controls/zoomable_pan.h"

namespace game {

class LevelGuiGameView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override {  // gameArea (where fingers are heard), bar, pad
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
