// Lays out the popup that offers a reward for watching a video.
#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace ui {

class RewardedUiConfigurator final : public engine::Component {
 public:
  // Fields:
  //   root: the screen
  //   content: the card
  //   title
  //   slot: the parent node of each button; the first one is for the special button
  //   minBounds, maxWidth, spaceBeforeTitle, spaceAfterScene, minTitleHeight, spaceBetweenButtons,
  //   buttonSize, spaceAfterAll
  void Describe(engine::Fields& fields) override;
  void ConfigureWidth();
  // `offer` is the text or picture above the buttons. If it has a child called "scene", this picture is moved
  // to the upper edge of the card, above the title.
  void ConfigureHeight(engine::Node& offer, float offerHeight, bool hasSpecialButton,
                       float preferredTitleHeight);

 private:
  base::Ref<engine::Node> _rootRectTransform;
  base::Ref<engine::Node> _contentRectTransform;
  base::Ref<engine::Node> _titleRectTransform;
  std::vector<base::Ref<engine::Node>> _buttonsRectTransforms;
  float _minBounds = 16;
  float _maxWidth = 327;
  float _spaceBeforeTitle = 32;
  float _spaceAfterScene = 18;
  float _minTitleHeight = 28;
  float _spaceBetweenButtons = 10;
  float _buttonSize = 50;
  float _spaceAfterAll = 16;
};

}  // namespace ui
