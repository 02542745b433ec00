#include "menu/difficulty_sheet_view.h"

#include <algorithm>

#include "base/terms/game_modes.h"
#include "base/text.h"
#include "core/device/screen_utils.h"
#include "core/services/project_context.h"
#include "engine/canvas/groups.h"
#include "game/flow/hooks/feature_games.h"
#include "game/levels/difficulty/unlock_difficulty.h"
#include "menu/difficulty_card_slot.h"
#include "platform/analytics/difficulty_label.h"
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
  fields("back", Back);
  fields("content", Content);
  fields.Optional("body", Body);
  fields("place", ButtonsParent);
}

void SelectLevelWindowView::Describe(engine::Fields& fields) {
  BaseActionSheetView::Describe(fields);
  fields("card", _cardBlueprint);
  fields("cards", _cards);
  fields("headings", _headings);
  fields("title", _title);
  fields("mathPuzzle", _mathPuzzleButton);
  fields("mathPuzzleText", _mathPuzzleText);
  fields("restart", _restartButton);
  fields("cancel", _cancelButtons);
  fields("bottomCancel", _bottomCancel);
  fields("otherChoices", _otherChoices);
  fields("choices", _choices);
  fields("meadow", _meadow);
  fields("sheet", _sheet);
  fields("popover", _popover);
}

void SelectLevelWindowView::Init() {
  BaseActionSheetView::Init();
  const auto* progressSlot = core::ProjectContext::GetInstance<DifficultyCardSlot>();
  const auto* progressManager = core::ProjectContext::GetInstance<game::IUserProgressManager>();
  const bool usesPlainBadges = progressManager && progressManager->ShowsOnlyExperience();
  for (const LevelDifficulty difficulty : base::AllLevelDifficulties) {
    if (difficulty == LevelDifficulty::Undefined) continue;
    auto& card = _cardBlueprint.Make<ui::VardButtonWithImage>(*_cards);
    const std::string name = platform::GetDifficultyName(difficulty);
    card.node().SetName("difficulty_" + name);
    card.SetSprite("difficulties/" + name);
    card.SetTextKey(ui::ToLocalizationKeyMenu(difficulty));
    card.node().FindDeep("rank_badge")->SetActive(!usesPlainBadges);
    card.node().FindDeep("plain_badge")->SetActive(usesPlainBadges);
    if (progressSlot) progressSlot->Progress.Make(*card.node().FindDeep("details"));
    _buttons.emplace_back(difficulty, card);
  }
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
  for (const auto& [difficulty, card] : _buttons)
    card->node().SetActive(choices.Difficulties.contains(difficulty));
  _restartButton->node().SetActive(choices.CanRestart);
  _meadow->SetActive(!choices.CanRestart);
  const bool hasWarning = !choices.WarningKey.empty();
  _title->node().SetActive(hasWarning);
  if (hasWarning) _title->SetKey(choices.WarningKey);
  // The button below the popover already says that this is a new game.
  const bool isPopover = _popover.Content->node().IsSelfActive();
  _headings->SetActive(hasWarning || !isPopover);
  _bottomCancel->SetActive(!isPopover);
  _otherChoices->SetActive(choices.CanRestart || !isPopover);
  // With the restart button, the popover takes the place of other buttons, so dim the rest of the menu.
  if (isPopover) _popover.Back->node().SetActive(choices.CanRestart);
  SetMathPuzzle(choices.MathPuzzle);
  if (choices.Locks) SetButtonsStates(*choices.Locks, choices.Difficulties);
  if (choices.ShowsStars) SetButtonsDifficulty(choices.Difficulties);
  SetDifficultiesExperience(choices.Experience);
  UpdateIcons(choices.Locks != nullptr);
}

void SelectLevelWindowView::SetAnimationType(const base::Ref<engine::Node>& button) {
  const bool isPopover = button && core::ScreenUtils::IsTablet();
  const LayoutParts& layout = isPopover ? _popover : _sheet;
  UseContent(*layout.Content, *layout.Back, isPopover);
  _choices->SetParent(layout.ButtonsParent.Get());
  _choices->SetAsFirstSibling();
  for (const LayoutParts* parts : {&_sheet, &_popover}) {
    parts->Content->node().SetActive(parts == &layout);
    parts->Back->node().SetActive(parts == &layout);
  }
  if (isPopover) TargetRect = button;
}

engine::RequestedSize HeightBelowRank::GetRequestedSize(engine::Axis axis) {
  constexpr float AboveRank = 8, BelowRank = 58;  // distances from the top of the safe area
  if (axis == engine::Axis::Horizontal || core::ScreenUtils::IsTablet()) return {};
  const float availableHeight = node().Parent()->Size().y;
  const float neededHeight = node().Get<engine::Column>()->GetRequestedSize(axis).preferred;
  const bool fitsBelowRank = neededHeight <= availableHeight - BelowRank;
  return {.minimum = availableHeight - (fitsBelowRank ? BelowRank : AboveRank)};
}

// The popover is centred on the screen, and only its arrow points at the button.
void SelectLevelWindowView::OnMovedToTarget() {
  if (!TargetRect) return;
  constexpr float DistanceToButton = 11;  // smaller than the gap between the menu's buttons
  engine::Node& body = *_popover.Body;
  const float buttonX = _popover.Content->node().Position().x;  // 0 is the middle of the screen
  body.SetPosition({-buttonX, TargetRect->Size().y / 2 + DistanceToButton});
  body.Find("arrow")->SetX(buttonX / body.Scale().x);
  // On sideways tablets, all cards are in one row, which is too narrow for long names in the normal size.
  const auto nameStyle = core::ScreenUtils::IsLandscape() ? ui::ProjectFontStyle::CalloutBold
                                                          : ui::ProjectFontStyle::HeadlineBold;
  for (const auto& card : _cards->Children())
    card->FindDeep("name")->Get<ui::LocalizedText>()->SetFontStyle(nameStyle);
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
