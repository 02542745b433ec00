#include "menu/difficulty_sheet_view.h"

#include <algorithm>

#include "base/terms/game_modes.h"
#include "base/text.h"
#include "core/device/screen_utils.h"
#include "core/services/project_context.h"
#include "engine/canvas/groups.h"
#include "game/flow/hooks/feature_games.h"
#include "game/levels/difficulty/unlock_difficulty.h"
#include "menu/difficulty_row_slot.h"
#include "platform/analytics/difficulty_label.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/texts/localization_extension.h"
#include "ui/texts/localized_text.h"

namespace menu {

using base::LevelDifficulty;

std::string GetUnlockDescription(LevelDifficulty difficulty, int neededLevels) {
  const auto* localization = ui::LocalizationController::Instance();
  if (neededLevels < 1 || !localization) return {};
  std::string key = "simple_actionsheet_unlock_" + platform::GetDifficultyName(difficulty);
  if (neededLevels == 1) return ui::GetLocalization(*localization, key + "_1");
  return base::Format(ui::GetLocalization(*localization, key), neededLevels);
}

void SelectLevelWindowView::LayoutParts::Describe(engine::Fields& fields) {
  fields("content", Content);
  fields.Optional("body", Body);
  fields("place", ButtonsParent);
}

void SelectLevelWindowView::Describe(engine::Fields& fields) {
  BaseActionSheetView::Describe(fields);
  fields("row", _rowBlueprint);
  fields("rows", _rows);
  fields("title", _title);
  fields("mathPuzzle", _mathPuzzleButton);
  fields("mathPuzzleText", _mathPuzzleText);
  fields("restart", _restartButton);
  fields("cancel", _cancelButtons);
  fields("choices", _choices);
  fields("sheet", _sheet);
  fields("card", _card);
  fields("uncovered", _uncoveredButton);
}

void SelectLevelWindowView::Init() {
  BaseActionSheetView::Init();
  const auto* rowSlot = core::ProjectContext::GetInstance<DifficultyRowSlot>();
  const auto* progressManager = core::ProjectContext::GetInstance<game::IUserProgressManager>();
  const bool usesPlainBadges = progressManager && progressManager->ShowsOnlyExperience();
  for (const LevelDifficulty difficulty : base::AllLevelDifficulties) {
    if (difficulty == LevelDifficulty::Undefined) continue;
    auto& row = _rowBlueprint.Make<ui::VardButtonWithImage>(*_rows);
    const std::string name = platform::GetDifficultyName(difficulty);
    row.node().SetName("difficulty_" + name);
    row.SetSprite("difficulties/" + name);
    row.SetTextKey(ui::ToLocalizationKeyMenu(difficulty));
    row.node().FindDeep("rank_badge")->SetActive(!usesPlainBadges);
    row.node().FindDeep("plain_badge")->SetActive(usesPlainBadges);
    if (rowSlot) rowSlot->Progress.Make(*row.node().Find("texts"));
    _buttons.emplace_back(difficulty, row);
  }
  _restartButton->node().SetAsLastSibling();
  _uncoveredButton->ClipSubtree(node().Find("scrim"));
}

void SelectLevelWindowView::Subscribe(const Actions& actions) {
  for (const auto& [difficulty, button] : _buttons)
    OnClick(button,
            [onDifficulty = actions.Difficulty, difficulty = difficulty] { onDifficulty(difficulty); });
  OnClick(_restartButton, actions.Restart);
  OnClick(_mathPuzzleButton, actions.MathPuzzle);
  for (const auto& button : _cancelButtons) OnClick(button, actions.Cancel);
}

void SelectLevelWindowView::SetUp(const Choices& choices, const base::Ref<engine::Node>& button) {
  SetAnimationType(button);
  for (const auto& [difficulty, row] : _buttons)
    row->node().SetActive(choices.Difficulties.contains(difficulty));
  _restartButton->node().SetActive(choices.CanRestart);
  _title->node().SetActive(!choices.WarningKey.empty());
  if (!choices.WarningKey.empty()) _title->SetKey(choices.WarningKey);
  SetMathPuzzle(choices.MathPuzzle);
  if (choices.Locks) SetButtonsStates(*choices.Locks, choices.Difficulties);
  if (choices.ShowsStars) SetButtonsDifficulty(choices.Difficulties);
  SetDifficultiesExperience(choices.Experience);
  UpdateIcons(choices.Locks != nullptr);
  ui::RoundCardCorners(*_rows);
}

void SelectLevelWindowView::SetAnimationType(const base::Ref<engine::Node>& button) {
  const bool isCard = button && core::ScreenUtils::IsTablet();
  const LayoutParts& layout = isCard ? _card : _sheet;
  UseContent(*layout.Content, isCard);
  _choices->SetParent(layout.ButtonsParent.Get());
  _choices->SetAsFirstSibling();
  _card.Content->node().SetActive(isCard);
  _sheet.Content->node().SetActive(!isCard);
  _uncoveredButton->node().SetActive(isCard);
  if (!isCard) return;
  TargetRect = button;
  constexpr float DistanceToButton = 11;  // smaller than the gap between the menu's buttons
  _card.Body->SetY(button->Size().y / 2 + DistanceToButton);
}

engine::RequestedSize HeightBelowRank::GetRequestedSize(engine::Axis axis) {
  constexpr float AboveRank = 8, BelowRank = 58;  // distances from the top of the safe area
  if (axis == engine::Axis::Horizontal || core::ScreenUtils::IsTablet()) return {};
  const float availableHeight = node().Parent()->Size().y;
  const float neededHeight = node().Get<engine::Column>()->GetRequestedSize(axis).preferred;
  const bool fitsBelowRank = neededHeight <= availableHeight - BelowRank;
  return {.minimum = availableHeight - (fitsBelowRank ? BelowRank : AboveRank)};
}

// Keeps the card on the screen if the button is near the edge. Its arrow still points at the button.
void SelectLevelWindowView::OnMovedToTarget() {
  constexpr float MinMargin = 16;
  engine::Node& card = *_card.Body;
  card.SetX(0);
  const base::Rect screen = node().LocalRect(), place = card.BoundsIn(node());
  const float spaceOnLeft = place.x - screen.x, spaceOnRight = screen.Max().x - place.Max().x;
  card.SetX(std::max(MinMargin - spaceOnLeft, 0.0f) - std::max(MinMargin - spaceOnRight, 0.0f));
  card.Find("arrow")->SetX(-card.Position().x);
  if (TargetRect) _uncoveredButton->node().SetSizeDelta(TargetRect->Size());
  _uncoveredButton->node().SetWorldPosition(_card.Content->node().WorldPosition());
}

void SelectLevelWindowView::SetMathPuzzle(const std::optional<IMathPuzzleController::Level>& level) {
  _mathPuzzleButton->node().SetActive(level.has_value());
  const auto [levelIndex, isStarted] = level.value_or(IMathPuzzleController::Level{});
  _mathPuzzleText->SetKey(isStarted ? "main_menu_continue_level" : "main_menu_level_number", levelIndex + 1);
}

// If a difficulty is locked, all harder ones are shown as locked, too.
void SelectLevelWindowView::SetButtonsStates(const game::IUnlockDifficultyController& unlockController,
                                             const Difficulties& difficulties) {
  bool isUnlocked = true;
  for (const auto& [difficulty, button] : _buttons) {
    if (!difficulties.contains(difficulty)) continue;
    isUnlocked = isUnlocked && unlockController.IsDifficultyUnlocked(difficulty);
    if (isUnlocked) {
      const std::string noDescription;
      button->SetState(ui::DifficultyState::unlocked, noDescription);
      continue;
    }
    const int neededLevels = unlockController.LevelsToUnlockedDifficulty(difficulty);
    button->SetState(ui::DifficultyState::locked, GetUnlockDescription(difficulty, neededLevels));
  }
}

void SelectLevelWindowView::SetButtonsDifficulty(const Difficulties& difficulties) {
  for (const auto& [difficulty, button] : _buttons)
    if (difficulties.contains(difficulty)) button->SetDifficulty(difficulty);
}

void SelectLevelWindowView::SetDifficultiesExperience(const std::map<LevelDifficulty, int>& experience) {
  for (const auto& [difficulty, button] : _buttons)
    if (const auto levelExperience = experience.find(difficulty); levelExperience != experience.end())
      button->SetExperience(levelExperience->second);
}

void SelectLevelWindowView::UpdateIcons(bool hasLocks) const {
  for (const auto& [difficulty, button] : _buttons) button->UpdateIcon(hasLocks);
}

}  // namespace menu
