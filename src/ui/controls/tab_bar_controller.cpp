/*
 * Builds a row of tab buttons from the layout's tab list, tracks the active one and spaces the row
 * for a phone or tablet. SetButtons must come before Subscribe, which hooks up just the buttons
 * that exist at that moment. A tap reaches OnButtonClick, which moves the active state and then
 * informs the subscriber. Showing the bar, resizing it or changing the language leads to
 * UpdateLayout, which measures the labels and places the buttons.
 */
#include "ui/controls/tab_bar_controller.h"

#include <algorithm>
#include <stdexcept>

#include "core/device/screen_utils.h"
#include "engine/scene/node.h"
#include "ui/texts/localization_controller.h"

namespace ui {

void TabBarController::Tab::Describe(engine::Fields& fields) {
  fields("type", type);
  fields("icon", icon);
  fields("key", key);
}

void TabBarController::Describe(engine::Fields& fields) {
  fields("content", _contentParent);
  fields("buttons", _buttonsParent);
  fields("phone", _buttonBlueprintPhone);
  fields("tablet", _buttonBlueprintTablet);
  fields("tab", _tabs);
  fields("heightPhones", _heightPhones);
  fields("heightTablets", _heightTablets);
  fields("tabletOffsets", _tabletOffsetsMultiplier);
}

// --- creating the tabs

TabBarButton* TabBarController::FindButton(TabBarButtonType type) const {
  for (const auto& button : _buttons)
    if (button && button->Type() == type) return button.Get();
  return nullptr;
}

// If no button has the type `activeButton`, all of them turn inactive and `_actualButton` becomes
// null, so the next tap counts as a change and plays the sound.
void TabBarController::SetButtons(const std::vector<TabBarButtonType>& buttons,
                                  TabBarButtonType activeButton) {
  const bool hasCountChanged = buttons.size() != _buttons.size();
  if (hasCountChanged) {
    ClearButtons();
    CreateButtons(buttons, activeButton);
    return;
  }
  for (const auto& button : _buttons) button->SetState(button->Type() == activeButton);
  _actualButton = FindButton(activeButton);
}

void TabBarController::CreateButtons(const std::vector<TabBarButtonType>& buttons,
                                     TabBarButtonType activeButton) {
  const engine::Template& blueprint =
      core::ScreenUtils::IsTablet() ? _buttonBlueprintTablet : _buttonBlueprintPhone;
  for (const TabBarButtonType type : buttons) {
    const auto tab = std::ranges::find(_tabs, type, &Tab::type);
    // Each requested type must be in the layout's tab list, which supplies its icon and key.
    if (tab == _tabs.end()) throw std::logic_error("the tab bar has no tab of this type");
    auto& button = blueprint.Make<TabBarButton>(*_buttonsParent);
    button.Setup(type, tab->icon, tab->key);
    button.SetState(type == activeButton);
    _buttons.emplace_back(button);
    button.node().SetSiblingIndex(static_cast<int>(_buttons.size()));
  }
  _actualButton = FindButton(activeButton);
}

void TabBarController::ClearButtons() {
  for (const auto& button : _buttons)
    if (button) button->node().Destroy();
  _buttons.clear();
}

void TabBarController::SetAvailable(TabBarButtonType type, bool isAvailable) {
  if (TabBarButton* button = FindButton(type)) button->SetAvailable(isAvailable);
}

// --- showing and hiding

float TabBarController::GetPreferredHeight() const {
  return core::ScreenUtils::IsTablet() ? _heightTablets : _heightPhones;
}

void TabBarController::Subscribe(std::function<void(TabBarButtonType)> onClick,
                                 std::function<void()> onPlaySound) {
  // A second call keeps the first callbacks. To replace them, call Unsubscribe first.
  if (_isSubscribed) return;
  _isSubscribed = true;
  _onClick = std::move(onClick);
  _onPlaySound = std::move(onPlaySound);
  for (const auto& button : _buttons)
    button->OnSubscribe([this](TabBarButtonType type) { OnButtonClick(type); });
  // Translated labels have other widths, so the row must be measured again.
  if (auto* localization = LocalizationController::Instance())
    _languageSubscription = localization->OnLanguageChange.Subscribe([this] { UpdateLayout(); });
}

void TabBarController::Unsubscribe() {
  if (!_isSubscribed) return;
  _isSubscribed = false;
  _onClick = nullptr;
  _onPlaySound = nullptr;
  for (const auto& button : _buttons)
    if (button) button->OnUnsubscribe();
  _languageSubscription.Dispose();
}

void TabBarController::Show() {
  _contentParent->SetSize(engine::Axis::Vertical, GetPreferredHeight());
  _contentParent->SetActive(true);
  UpdateLayout();
}

void TabBarController::Hide() {
  _contentParent->SetActive(false);
}

void TabBarController::OnButtonClick(TabBarButtonType type) {
  // Compared before `_actualButton` changes below, or else each tap would seem to hit the active
  // tab and the sound would never play.
  const bool isAlreadyActive = _actualButton && _actualButton->Type() == type;
  if (!isAlreadyActive && _onPlaySound) _onPlaySound();
  if (_actualButton) _actualButton->SetState(false);
  if (TabBarButton* button = FindButton(type)) {
    button->SetState(true);
    _actualButton = button;
  }
  // Call a copy, because the callback may unsubscribe and thereby clear `_onClick`.
  if (const auto onClick = _onClick) onClick(type);
}

// --- layout

void TabBarController::UpdateLayout() {
  // OnRectChanged can lead here before there are buttons or a usable width. Returning early also
  // guarantees EqualiseFontSizes a non-empty list.
  if (_buttons.empty() || !_buttonsParent) return;
  constexpr float MinimumWidth = 0.01f;
  const float barWidth = _buttonsParent->Size().x;
  if (barWidth < MinimumWidth) return;
  core::ScreenUtils::IsTablet() ? LayOutOnTablet(barWidth) : LayOutOnPhone(barWidth);
}

void TabBarController::LayOutOnPhone(float barWidth) {
  // Three children in a bar of 390 get 130 each.
  const float buttonWidth = barWidth / static_cast<float>(_buttonsParent->Children().size());
  float x = 0;
  for (const auto& button : _buttons) {
    button->SetPositionInBar(x, buttonWidth);
    x += buttonWidth;
  }
  EqualiseFontSizes();
}

// Shares the space left by the tabs among the gaps, counting each outer margin as
// `_tabletOffsetsMultiplier` gaps. With a bar of 1000, three tabs of 200 and the default 1.06, 400
// is left for 2 + 2.12 gaps. Each gap is about 97.1 and the first tab starts at about 102.9.
void TabBarController::LayOutOnTablet(float barWidth) {
  float preferredWidth = 0;
  for (const auto& button : _buttons) preferredWidth += button->GetPreferredWidth();
  const float remainingWidth = barWidth - preferredWidth;
  const float gapsBetweenTabs = static_cast<float>(_buttons.size() - 1);
  const float gapsAtEachEnd = _tabletOffsetsMultiplier;
  const float gap = std::max(0.0f, remainingWidth) / (gapsBetweenTabs + 2 * gapsAtEachEnd);
  // If there isn't enough space, all tabs shrink by the same factor.
  const float shrinkFactor = remainingWidth < 0 ? barWidth / preferredWidth : 1;
  float x = gapsAtEachEnd * gap;
  for (const auto& button : _buttons) {
    // With a bar of 500 and 600 preferred, the factor is about 0.83 and the gaps are 0, so the
    // tabs exactly fill the bar.
    const float tabWidth = button->GetPreferredWidth() * shrinkFactor;
    button->SetPositionInBar(x, tabWidth);
    x += tabWidth + gap;
  }
  // Tabs at their preferred width have room for their labels; only shrunken ones need smaller
  // text.
  if (remainingWidth < 0) EqualiseFontSizes();
}

// Works in two passes, because the common size is known only after every label has fitted itself
// to its width. Labels that fit at 12, 10 and 11 all end up at 10. The buttons must already have
// their widths, and the list must not be empty.
void TabBarController::EqualiseFontSizes() {
  for (const auto& button : _buttons) button->FitFont();
  const auto hasSmallerFont = [](const auto& a, const auto& b) { return a->FontSize() < b->FontSize(); };
  const float smallestSize = (*std::ranges::min_element(_buttons, hasSmallerFont))->FontSize();
  for (const auto& button : _buttons) button->SetFontSize(smallestSize);
}

}  // namespace ui
