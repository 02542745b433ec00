#include "ui/popups/rewarded/rewarded_ui_configurator.h"

#include <algorithm>

#include "engine/scene/node.h"

namespace ui {

using engine::Axis;
using engine::Edge;

void RewardedUiConfigurator::Describe(engine::Fields& fields) {
  fields("root", _rootRectTransform);
  fields("content", _contentRectTransform);
  fields("title", _titleRectTransform);
  fields("slot", _buttonsRectTransforms);
  fields("minBounds", _minBounds);
  fields("maxWidth", _maxWidth);
  fields("spaceBeforeTitle", _spaceBeforeTitle);
  fields("spaceAfterScene", _spaceAfterScene);
  fields("minTitleHeight", _minTitleHeight);
  fields("spaceBetweenButtons", _spaceBetweenButtons);
  fields("buttonSize", _buttonSize);
  fields("spaceAfterAll", _spaceAfterAll);
}

void RewardedUiConfigurator::ConfigureWidth() {
  const float availableWidth = _rootRectTransform->Size().x - 2 * _minBounds;
  _contentRectTransform->SetSize(Axis::Horizontal, std::min(availableWidth, _maxWidth));
}

void RewardedUiConfigurator::ConfigureHeight(engine::Node& offer, float offerHeight, bool hasSpecialButton,
                                             float preferredTitleHeight) {
  const float titleHeight = std::max(preferredTitleHeight, _minTitleHeight);
  engine::Node* scene = offer.Find("scene");
  const float titleInset = scene ? scene->Size().y + _spaceAfterScene : _spaceBeforeTitle;
  _titleRectTransform->SetInsetFromEdge(Edge::Top, titleInset, titleHeight);
  float topInset = titleInset + titleHeight;
  offer.SetInsetFromEdge(Edge::Top, topInset, offerHeight);
  if (scene) scene->SetY(topInset);
  topInset += offerHeight;
  constexpr std::size_t SpecialButtonIndex = 0;
  for (std::size_t i = 0; i < _buttonsRectTransforms.size(); ++i) {
    if (i == SpecialButtonIndex && !hasSpecialButton) continue;
    _buttonsRectTransforms[i]->SetInsetFromEdge(Edge::Top, topInset, _buttonSize);
    topInset += _buttonSize + _spaceBetweenButtons;
  }
  _contentRectTransform->SetSize(Axis::Vertical, topInset - _spaceBetweenButtons + _spaceAfterAll);
}

}  // namespace ui
