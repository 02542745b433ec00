#include "ui/controls/rounded_progress_bar.h"

#include <algorithm>

#include "engine/canvas/groups.h"
#include "engine/draw/image.h"
#include "engine/text/text.h"

namespace ui {

namespace {
constexpr float WidthByStroke = 11.33333f;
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
  auto* element = node().Get<engine::LayoutElement>();
  if (!element) return;
  const float width = element->Minimum().x;
  const float stroke = width / WidthByStroke;
  element->SetMinimum({width, width});
  node().SetSize({width, width});
  for (engine::Image* ring : {_back.Get(), _progress.Get()}) {
    ring->node().SetSize({width, width});
    ring->SetRadius(width / 2);
    ring->SetOutline(stroke);
  }
  // The rounded ends of the ring are children of these two nodes.
  for (engine::Node* turning : {_static.Get(), _dynamic.Get()}) {
    turning->SetSize({width, width});
    for (engine::Node* end : turning->Children()) {
      end->SetSize({stroke, stroke});
      if (auto* dot = end->Get<engine::Image>()) dot->SetRadius(stroke / 2);
    }
  }
  if (_isFontSizeAdjusting) _value->SetSize(width * _fontSizeScale);
}

}  // namespace ui
