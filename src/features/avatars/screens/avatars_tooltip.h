// A bubble that points at a locked avatar and says how to get it. It stays inside its parent and goes by
// itself.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/text/text.h"

namespace avatars {

class AvatarsTooltip final : public engine::Component {
 public:
  // group, bubble, text, positionOffset, offsetFromParentSide (below 0: it keeps away), maxWidth, padding
  void Describe(engine::Fields& fields) override;
  void OnDisable() override;

  void ShowTooltip(std::string_view text, base::Vec2 worldPosition);
  void HideTooltip();
  bool IsShown() const { return _isShown; }

 private:
  void FitBubble();
  void KeepInsideParent();
  engine::Sequence Move(float alpha, float byY, engine::Ease ease);

  base::Ref<engine::OpacityGroup> _group;
  base::Ref<engine::Node> _bubble;
  base::Ref<engine::Text> _text;
  base::Vec2 _positionOffset;
  float _offsetFromParentSide = 0;
  float _maxWidth = 260;
  base::Vec2 _padding;  // on each side of the text
  bool _isShown = false;
  engine::Sequence _sequence;
};

}  // namespace avatars
