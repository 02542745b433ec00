// The ground of a row in a card: its corners are round where the group of rows ends, and a line parts it from
// the next row.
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
  void Describe(engine::Fields& fields) override;  // rounding, radius, background, nextSeparator
  void OnFieldsChanged() override { Update(); }

  ButtonRounding Rounding() const { return _rounding; }
  void SetRounding(ButtonRounding rounding);

 private:
  void Update();

  ButtonRounding _rounding = ButtonRounding::None;
  float _radius = 18;
  base::Ref<engine::Image> _background;
  base::Ref<engine::Node> _nextSeparator;
};

// Rounds the shown children of a card by their places.
void RoundRows(engine::Node& card);

}  // namespace ui
