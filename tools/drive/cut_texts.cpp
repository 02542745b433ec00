#include "tools/drive/cut_texts.h"

#include "engine/canvas/canvas.h"
#include "engine/text/text.h"

namespace drive {

namespace {
constexpr float SmallestReadableSize = 9;

std::string_view FaultOf(const engine::Text& text) {
  const base::Vec2 place = text.node().Size();
  if (text.IsCut()) return "is cut off";
  if (place.x > 0 && place.y > 0 && !text.Fits()) return "is larger than its node";
  return text.FontSize() < SmallestReadableSize ? "is too small to read" : "";
}
}  // namespace

std::vector<std::string> FindCutTexts(const Screen& screen) {
  std::vector<std::string> faults;
  for (const engine::Node* node : screen.SeenNodes()) {
    const auto* text = node->Get<engine::Text>();
    if (!text || !text->IsEnabled() || !text->DrawsSomething()) continue;
    // The digits of a board stand on no canvas, and are as large as its cells allow.
    if (!node->GetInParents<engine::Canvas>()) continue;
    if (const std::string_view fault = FaultOf(*text); !fault.empty())
      faults.push_back(node->Path().append(" '").append(text->GetText()).append("' ").append(fault));
  }
  return faults;
}

}  // namespace drive
