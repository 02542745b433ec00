#include "features/stars/screens/diff_progress_action_sheet_item.h"

#include <algorithm>

#include "core/services/project_context.h"
#include "features/stars/rules/diff_progress_controller.h"

namespace stars {

void DiffProgressActionSheetItem::Describe(engine::Fields& fields) {
  fields("level", _defaultLevelText);
  fields("activeLevel", _activeLevelText);
  fields("progress", _progressContainer);
  fields("progressText", _progressText);
  fields("progressIcon", _progressIcon);
  fields("progressBar", _progressBar);
  fields("cardColour", _cardColour);
  fields("cardPressedColour", _cardPressedColour);
}

void DiffProgressActionSheetItem::Initialize(base::LevelDifficulty difficulty) {
  const auto& controller = core::ProjectContext::Get<DiffProgressController>();
  const auto [level, progress, goal] = controller.GetLevelAndProgress(difficulty);
  const bool isLastPlayed = controller.NeedShowProgressForDifficulty(difficulty);
  node().SetActive(true);
  (isLastPlayed ? _activeLevelText : _defaultLevelText)->SetKey("actionsheet_level", level);
  _defaultLevelText->node().SetActive(!isLastPlayed);
  _activeLevelText->node().SetActive(isLastPlayed);
  _progressContainer->SetActive(isLastPlayed);
  if (!isLastPlayed) return;
  auto& card = *node().GetInParents<ui::VardButton>();
  card.SetButtonColours(_cardColour, _cardPressedColour);
  card.node().FindDeep("recommended")->SetActive(true);
  _progressContainer->SetParent(&card.node());
  _progressIcon->SetActive(controller.NeedShowProgressIcon());
  _progressText->SetKey("actionsheet_progress", progress, goal);
  const float fraction = std::clamp(static_cast<float>(progress) / static_cast<float>(goal), 0.0f, 1.0f);
  _progressBar->SetAnchors({{0, 0}, {fraction, 1}});
}

}  // namespace stars
