// On phones squatter than 16 to 9 the tools of the number pad go without their words, so that the board keeps
// its size.
#pragma once

#include "core/device/screen_utils.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace game {

class GameWindowLayoutSpecific final : public engine::Component {
 public:
  // buttons (a row), smallHeight (of it), text (list of nodes)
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
