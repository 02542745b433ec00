// The background of a row in a card. The first row has rounded corners at the top and the last one at the
// bottom. A line separates each row from the next.
#pragma once

#include <array>

#include "base/enum_names.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace engine {
class Image;
}

namespace ui {

enum class ButtonRounding { None = 0, Top = 1, Bottom = 2, Around = 3 };
constexpr auto NamesOf(ButtonRounding) {
  using enum ButtonRounding;
  return base::EnumNames<ButtonRounding>(
      {{None, "none"}, {Top, "top"}, {Bottom, "bottom"}, {Around, "around"}});
}

class VardRoundedUiElement final : public engine::Component {
 public:
  // Fields: rounding, radius, margin (how far the background extends beyond the row at its rounded corners),
  // background, shadow (optional), nextSeparator (optional)
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { UpdateBackground(); }

  ButtonRounding Rounding() const { return _rounding; }
  void SetRounding(ButtonRounding rounding);

 private:
  void UpdateBackground();

  ButtonRounding _rounding = ButtonRounding::None;
  float _radius = 18;
  float _margin = 0;
  base::Ref<engine::Image> _background;
  base::Ref<engine::Image> _shadow;
  base::Ref<engine::Node> _nextSeparator;
};

// Rounds the outer corners of the card's first and last visible rows, and makes all other corners square.
void RoundCardCorners(engine::Node& card);

}  // namespace ui
