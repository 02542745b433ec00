// A card that appears behind a cell's digit while autocomplete fills cells. The card and the digit grow and
// are drawn above the rest of the board. The node needs an OpacityGroup.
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
  void OnDestroy() override { _animation.Kill(); }
  void Initialize(engine::Text& digit);

  // Shows or hides the card over `duration` seconds, or at once if `duration` is 0. Cards with a higher
  // `index` are drawn above the others.
  void Animate(float duration, bool isShown, int index);

 private:
  void ShowCard(float duration, int index);
  void HideCard(float duration);
  void SetLook(float alpha, float scale);
  engine::Sequence AnimateLook(float alpha, float scale, float duration);
  void DrawAboveBoard(int index);
  void RestoreDrawingOrder();

  base::Ref<engine::OpacityGroup> _card;
  base::Ref<engine::Text> _digit;
  engine::Tween _animation;
  int _digitOrder = 0;  // the digit's original drawing order
};

}  // namespace game
