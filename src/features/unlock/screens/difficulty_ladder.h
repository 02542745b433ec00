// Shows the hardest difficulties in a popup that announces a new difficulty. At the moment, no popup uses
// this.
#pragma once

#include "engine/draw/image.h"
#include "engine/scene/fields.h"

namespace game {
enum class LevelsPack;
}

namespace unlock {

class UnlockDifficultyPopupLastItemHelper final : public engine::Component {
 public:
  // Fields:
  //   extreme, legend, evilLine, extremeLine, evilImage, extremeImage, legendImage
  //   inner: the picture for a difficulty that isn't the hardest one
  //   last: the picture for the hardest difficulty
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void ShowDifficultiesOf(game::LevelsPack pack);

 private:
  base::Ref<engine::Node> _extremeObject;
  base::Ref<engine::Node> _legendObject;
  base::Ref<engine::Node> _evilLineObject;
  base::Ref<engine::Node> _extremeLineObject;
  base::Ref<engine::Image> _evilImage;
  base::Ref<engine::Image> _extremeImage;
  base::Ref<engine::Image> _legendImage;
  engine::Asset<engine::Picture> _innerSprite;
  engine::Asset<engine::Picture> _lastSprite;
};

}  // namespace unlock
