/*
 * Goes through the visible nodes of a screen and turns each enabled text with a reading problem
 * into one message, made of its path, its content and the first problem found.
 */
#include "tools/drive/cut_texts.h"

#include "engine/canvas/canvas.h"
#include "engine/text/text.h"

namespace drive {

namespace {
constexpr float SmallestReadableSize = 9;

std::string_view FindReadingProblem(const engine::Text& text) {
  const base::Vec2 nodeSize = text.node().Size();
  // A node whose width or height is zero has no area to compare with, so such a text is never
  // reported as larger than its node.
  const bool hasFixedSize = nodeSize.x > 0 && nodeSize.y > 0;
  if (text.IsCut()) return "is cut off";
  if (hasFixedSize && !text.Fits()) return "is larger than its node";
  // Reached only if the checks above found nothing.
  if (text.FontSize() < SmallestReadableSize) return "is too small to read";
  return "";
}
}  // namespace

std::vector<std::string> FindUnreadableTexts(const Screen& screen) {
  std::vector<std::string> problems;
  for (const engine::Node* node : screen.VisibleNodes()) {
    const auto* text = node->Get<engine::Text>();
    if (!text || !text->IsEnabled() || !text->DrawsSomething()) continue;
    // Text that isn't on a canvas is a digit on the board, whose size depends on the cell size.
    const bool isDigitOnBoard = !node->GetInParents<engine::Canvas>();
    if (isDigitOnBoard) continue;
    if (const std::string_view problem = FindReadingProblem(*text); !problem.empty())
      problems.push_back(node->Path().append(" '").append(text->GetText()).append("' ").append(problem));
  }
  return problems;
}

}  // namespace drive
