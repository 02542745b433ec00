#include "tools/drive/cut_texts.h"

#include "engine/canvas/canvas.h"
#include "engine/text/text.h"

namespace drive {

namespace {
constexpr float SmallestReadableSize = 9;

std::string_view FindProblem(const engine::Text& text) {
  const base::Vec2 size = text.node().Size();
  if (text.IsCut()) return "is cut off";
  if (size.x > 0 && size.y > 0 && !text.Fits()) return "is larger than its node";
  return text.FontSize() < SmallestReadableSize ? "is too small to read" : "";
}
}  // namespace

std::vector<std::string> FindCutTexts(const Screen& screen) {
  std::vector<std::string> problems;
  for (const engine::Node* node : screen.SeenNodes()) {
    const auto* text = node->Get<engine::Text>();
    if (!text || !text->IsEnabled() || !text->DrawsSomething()) continue;
    // Skip the digits on the board. They aren't on a canvas, and their size depends on the cell size.
    if (!node->GetInParents<engine::Canvas>()) continue;
    if (const std::string_view problem = FindProblem(*text); !problem.empty())
      problems.push_back(node->Path().append(" '").append(text->GetText()).append("' ").append(problem));
  }
  return problems;
}

}  // namespace drive
