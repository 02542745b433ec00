// The score with its cup, in the place of the title while best scores are shown. Whoever keeps those fills it
// in and moves it.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/draw/image.h"
#include "ui/texts/localized_text.h"

namespace game {

class GameWindowScoreView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override {
    fields("group", Group);
    fields("score", Score);
    fields("cup", CupImage);
    fields("largeCup", LargeCup);
  }

  base::Ref<engine::OpacityGroup> Group;
  base::Ref<ui::LocalizedText> Score;
  base::Ref<engine::Image> CupImage;
  base::Ref<engine::OpacityGroup> LargeCup;  // for a record; hidden at first
};

}  // namespace game
