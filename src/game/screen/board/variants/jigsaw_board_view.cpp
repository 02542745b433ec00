#include "game/screen/board/variants/jigsaw_board_view.h"

#include "core/services/project_context.h"
#include "game/screen/board/variants/outlines.h"

namespace game {

void JigsawBoardView::Describe(engine::Fields& fields) {
  BoardViewInteractable::Describe(fields);
  fields("borderColor", _borderColour);
}

HighlightRules JigsawBoardView::GetHighlightRules() const {
  return {.HighlightedAreas = HighlightRules::LinesAndBox,
          .AreasCheckedForDuplicates = HighlightRules::LinesAndBox};
}

void JigsawBoardView::CreateBoard(const LevelConfig& config) {
  BoardViewInteractable::CreateBoard(config);
  for (const auto& [begin, end] : core::ProjectContext::Get<JigsawBorders>().GetLinesData(config))
    Lines().AddBoldLine(begin, end);
}

}  // namespace game
