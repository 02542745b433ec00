#include "menu/win/win_screen_scroll_view.h"

#include <algorithm>

namespace menu {

base::Colour WinScreenScrollView::CalculateScrollGradientsAlpha() {
  // The overlay fades in when the player scrolls down. The larger this value, the further they must scroll
  // until it is fully visible.
  constexpr float FullGradientDistance = 200;
  const float contentHeight = _scroll->Content().Size().y;
  _scroll->isVertical = contentHeight > _scroll->Viewport().Size().y;
  const float coveredFraction = (1 - _scroll->NormalisedPosition().y) * contentHeight / FullGradientDistance;
  return base::Colour::White().WithAlpha(_scroll->isVertical ? std::clamp(coveredFraction, 0.0f, 1.0f) : 0);
}

void WinScreenScrollView::SetScrollToStart() {
  _scroll->Stop();
  _scroll->SetNormalisedPosition({_scroll->NormalisedPosition().x, 1});
}

}  // namespace menu
