// Hides the labels of the tool buttons on phones with a very short screen (less than 16:9), so that the
// number pad needs less space.
#pragma once

#include "core/device/screen_utils.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace game {

class GameWindowLayoutSpecific final : public engine::Component {
 public:
  // Fields:
  //   buttons      the row of tool buttons
  //   smallHeight  the height of the row without labels
  //   text         the labels
  void Describe(engine::Fields& fields) override {
    fields("buttons", _buttonLayout);
    fields("smallHeight", _smallHeight);
    fields("text", _textsList);
  }
  void OnCreate() override {
    constexpr float ReferenceAspect = 1.771875f;
    if (core::ScreenUtils::ScreenAspect() >= ReferenceAspect) return;
    _buttonLayout->SetSize(engine::Axis::Vertical, _smallHeight);
    for (const auto& text : _textsList) text->SetActive(false);
  }

 private:
  base::Ref<engine::Node> _buttonLayout;
  float _smallHeight = 36;
  std::vector<base::Ref<engine::Node>> _textsList;
};

}  // namespace game
