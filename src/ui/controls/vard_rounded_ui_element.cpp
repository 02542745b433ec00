#include "ui/controls/vard_rounded_ui_element.h"

#include "engine/draw/image.h"
#include "engine/scene/node.h"

namespace ui {

void VardRoundedUiElement::Describe(engine::Fields& fields) {
  fields("rounding", _rounding);
  fields("radius", _radius);
  fields("background", _background);
  fields.Optional("nextSeparator", _nextSeparator);
}

void VardRoundedUiElement::SetRounding(ButtonRounding rounding) {
  _rounding = rounding;
  UpdateBackground();
}

void VardRoundedUiElement::UpdateBackground() {
  const bool isTopRounded = _rounding == ButtonRounding::Top || _rounding == ButtonRounding::Around;
  const bool isBottomRounded = _rounding == ButtonRounding::Bottom || _rounding == ButtonRounding::Around;
  const float topRadius = isTopRounded ? _radius : 0;
  const float bottomRadius = isBottomRounded ? _radius : 0;
  _background->SetCorners({topRadius, topRadius}, {bottomRadius, bottomRadius});
  if (_nextSeparator) _nextSeparator->SetActive(!isBottomRounded);
}

void RoundCardCorners(engine::Node& card) {
  std::vector<VardRoundedUiElement*> rows;
  for (engine::Node* child : card.Children())
    if (child->IsSelfActive())
      if (auto* row = child->Get<VardRoundedUiElement>()) rows.push_back(row);
  for (VardRoundedUiElement* row : rows) {
    const bool isFirst = row == rows.front();
    const bool isLast = row == rows.back();
    row->SetRounding(isFirst ? (isLast ? ButtonRounding::Around : ButtonRounding::Top)
                             : (isLast ? ButtonRounding::Bottom : ButtonRounding::None));
  }
}

}  // namespace ui
