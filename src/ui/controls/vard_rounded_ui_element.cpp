#include "ui/controls/vard_rounded_ui_element.h"

#include "engine/draw/image.h"
#include "engine/scene/node.h"

namespace ui {

void VardRoundedUiElement::Describe(engine::Fields& fields) {
  fields("rounding", _rounding);
  fields("radius", _radius);
  fields("margin", _margin);
  fields("background", _background);
  fields.Optional("shadow", _shadow);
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
  for (const auto& image : {_background, _shadow})
    if (image) image->SetCorners({topRadius, topRadius}, {bottomRadius, bottomRadius});
  const float topMargin = isTopRounded ? _margin : 0;
  const float bottomMargin = isBottomRounded ? _margin : 0;
  if (_background && _margin != 0) {
    _background->node().SetUpperRightOffset({0, topMargin});
    _background->node().SetLowerLeftOffset({0, -bottomMargin});
  }
  if (_shadow) {
    // Where two rows meet, their shadows overlap behind the second row.
    constexpr float Drop = 1, UpperInset = 5, Extension = 7;
    _shadow->node().SetUpperRightOffset({0, isTopRounded ? topMargin - Drop : -UpperInset});
    _shadow->node().SetLowerLeftOffset({0, isBottomRounded ? -bottomMargin - Drop : -Extension});
  }
  if (_nextSeparator) _nextSeparator->SetActive(!isBottomRounded);
}

void RoundCardCorners(engine::Node& card) {
  std::vector<VardRoundedUiElement*> rows;
  for (engine::Node* child : card.Children())
    if (child->IsSelfActive())
      if (auto* row = child->Get<VardRoundedUiElement>()) rows.push_back(row);
  if (rows.size() == 1) return rows.front()->SetRounding(ButtonRounding::Around);
  for (VardRoundedUiElement* row : rows) {
    ButtonRounding rounding = ButtonRounding::None;
    if (row == rows.front()) rounding = ButtonRounding::Top;
    if (row == rows.back()) rounding = ButtonRounding::Bottom;
    row->SetRounding(rounding);
  }
}

}  // namespace ui
