// The card on which a cell's digit rises while the game fills the last cells by itself. It stands above the
// whole board; later ones stand above earlier ones. Its node has an OpacityGroup.
#pragma once

#include "engine/motion/tween.h"
#include "engine/scene/component.h"

namespace engine {
class OpacityGroup;
class Text;
}  // namespace engine

namespace game {

class AutocompleteAnimationItem final : public engine::Component {
 public:
  void OnDestroy() override { _sequence.Kill(); }
  void Initialize(engine::Text& digit);

  // At once with a duration of 0.
  void Animate(float duration, bool isActive, int index);

 private:
  void Raise(int index);
  void Lower();

  base::Ref<engine::OpacityGroup> _card;
  base::Ref<engine::Text> _digit;
  engine::Tween _sequence;
  int _digitOrder = 0;  // its own
};

}  // namespace game
