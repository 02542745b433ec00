// The screenshot of the finished board on the win screen. It is never mirrored, even if the rest of the
// screen is mirrored for Arabic.
#pragma once

#include "engine/draw/image.h"
#include "engine/scene/fields.h"

namespace menu {

class WinGameField final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("picture", _fieldSprite); }

  void Init(engine::Node& fieldParent, engine::Picture& sprite);
  void AttachInParent(engine::Node& parent);  // fills the parent
  void Show(bool playAnimation);
  void Hide(bool playAnimation);

 private:
  base::Ref<engine::Image> _fieldSprite;
};

}  // namespace menu
