// The upper end of the ladder of difficulties in the popup that tells of a new one: how far it goes depends
// on the levels that the installation has.
#pragma once

#include "engine/draw/image.h"
#include "engine/scene/fields.h"

namespace game {

enum class LevelsPack;

class UnlockDifficultyPopupLastItemHelper final : public engine::Component {
 public:
  // extreme, legend, evilLine, extremeLine; evilImage, extremeImage, legendImage; inner, last: the pictures
  // of a step in the middle and of the last one
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;  // for the pack in use
  void Arrange(LevelsPack pack);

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

}  // namespace game
