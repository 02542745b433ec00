#include "ui/controls/rounded_progress_bar.h"

#include <algorithm>

#include "engine/canvas/groups.h"
#include "engine/draw/image.h"
#include "engine/text/text.h"

namespace ui {

namespace {
constexpr float DiameterPerStrokeWidth = 11.33333f;
}

void RoundedProgressBar::Describe(engine::Fields& fields) {
  fields("back", _back);
  fields("progress", _progress);
  fields("start", _static);
  fields("end", _dynamic);
  fields("value", _value);
  fields("adjustsFontSize", _isFontSizeAdjusting);
  fields("fontSizeScale", _fontSizeScale);
}

void RoundedProgressBar::SetProgress(float progress) {
  SetProgress(progress, std::to_string(static_cast<int>(progress * 100)) + "%");
}

void RoundedProgressBar::SetProgress(float progress, std::string_view text) {
  SetProgressValue(progress);
  SetTextValue(text);
}

void RoundedProgressBar::SetProgressValue(float progress) {
  _dynamic->SetRotation(-360 * progress);
  _progress->SetFillAmount(progress);
}

void RoundedProgressBar::SetTextValue(std::string_view text) {
  _value->SetText(text);
}

void RoundedProgressBar::UpdateSize() {
  auto* layoutElement = node().Get<engine::LayoutElement>();
  if (!layoutElement) return;
  const float diameter = layoutElement->Minimum().x;
  const float strokeWidth = diameter / DiameterPerStrokeWidth;
  layoutElement->SetMinimum({diameter, diameter});
  node().SetSize({diameter, diameter});
  for (engine::Image* ring : {_back.Get(), _progress.Get()}) {
    ring->node().SetSize({diameter, diameter});
    ring->SetRadius(diameter / 2);
    ring->SetOutline(strokeWidth);
  }
  // The rounded ends of the ring are children of these two nodes.
  for (engine::Node* endPivot : {_static.Get(), _dynamic.Get()}) {
    endPivot->SetSize({diameter, diameter});
    for (engine::Node* roundEnd : endPivot->Children()) {
      roundEnd->SetSize({strokeWidth, strokeWidth});
      if (auto* roundImage = roundEnd->Get<engine::Image>()) roundImage->SetRadius(strokeWidth / 2);
    }
  }
  if (_isFontSizeAdjusting) _value->SetSize(diameter * _fontSizeScale);
}

}  // namespace ui
