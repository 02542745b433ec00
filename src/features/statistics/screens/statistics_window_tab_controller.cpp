#include "features/statistics/screens/statistics_window_tab_controller.h"

#include <algorithm>

#include "engine/canvas/layout_system.h"
#include "engine/motion/animate.h"
#include "platform/analytics/difficulty_label.h"
#include "ui/texts/localization_extension.h"

namespace statistics {

// --- one tab

void StatisticsTab::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("label", _label);
  fields("labelOpacity", _labelOpacity);
  fields("pill", _selectionBackground);
  fields("onColour", _selectedColour);
  fields("offColour", _deselectedColour);
}

void StatisticsTab::SetPage(const StatisticsPage& page) {
  node().SetName("statistics_" +
                 (page.IsDailyChallenge() ? "daily" : platform::GetDifficultyName(page.Difficulty)));
  _label->SetKey(page.IsDailyChallenge() ? "tab_daily" : ui::ToLocalizationKeyWinScreen(page.Difficulty));
}

void StatisticsTab::SetSelected(bool isSelected) {
  _isSelected = isSelected;
  if (!_selectionBackground || !_label) return;  // the layout is still being loaded
  _selectionBackground->SetActive(isSelected);
  _label->SetColour(isSelected ? _selectedColour : _deselectedColour);
}

void StatisticsTab::FadeOutBeyond(const engine::Node& view, float left, float right) {
  constexpr float Tolerance = 6;  // the edges only hide what is further outside
  constexpr float FadeDistance = 2;
  const base::Rect label = _labelOpacity->node().BoundsIn(view);
  const float hiddenWidth = std::max(left - label.x, label.Max().x - right) - Tolerance;
  _labelOpacity->SetAlpha(std::clamp(1 - hiddenWidth / FadeDistance, 0.0f, 1.0f));
}

// --- all tabs

void StatisticsWindowTabController::Describe(engine::Fields& fields) {
  fields("scroll", _scroll);
  fields("tab", _tabTemplate);
  fields("leftEdge", _leftEdge);
  fields("rightEdge", _rightEdge);
}

void StatisticsWindowTabController::OnCreate() {
  Listen(_scroll->Moved, [this](base::Vec2) { UpdateEdges(); });
}

void StatisticsWindowTabController::SetPages(const std::vector<StatisticsPage>& pages) {
  _scroll->Content().DestroyChildren();
  _tabs.clear();
  for (const StatisticsPage& page : pages) {
    auto& tab = _tabTemplate.Make<StatisticsTab>(_scroll->Content());
    tab.SetPage(page);
    tab.Listen(tab.Button().Clicked,
               [this, index = static_cast<int>(_tabs.size())] { TabClicked.Invoke(index); });
    _tabs.emplace_back(tab);
  }
}

void StatisticsWindowTabController::SetTab(int index, bool animate) {
  _selectedTab = _tabs.at(static_cast<std::size_t>(index));
  for (const auto& tab : _tabs) tab->SetSelected(tab == _selectedTab);
  SnapToCurrentTabButton(animate);
}

void StatisticsWindowTabController::SnapToCurrentTabButton(bool animate) {
  constexpr float SnapSeconds = 0.4f;
  if (!_selectedTab) return;
  SpreadTabs();
  engine::Node& content = _scroll->Content();
  const float maxOffset = std::max(content.Size().x - _scroll->Viewport().Size().x, 0.0f) / 2;
  const float targetX = std::clamp(-_selectedTab->node().BoundsIn(content).Center().x, -maxOffset, maxOffset);
  _scroll->isHorizontal = maxOffset > 0;
  _scroll->Stop();
  _scrollAnimation.Kill();
  if (animate)
    _scrollAnimation = engine::MoveXTo(content, targetX, SnapSeconds).SetEase(engine::Ease::OutCubic);
  else
    content.SetX(targetX);
  UpdateEdges();
}

void StatisticsWindowTabController::SpreadTabs() {
  constexpr float MinSpacing = 2;
  // The right edge can cover a part of the last visible tab, because tabs have padding.
  constexpr float MaxOverlap = 18;
  constexpr float BestOverlap = 8;
  engine::Node& content = _scroll->Content();
  auto& row = *content.Get<engine::Row>();
  engine::LinearLayoutSettings settings = row.Settings();
  settings.spacing = MinSpacing;
  row.SetSettings(settings);
  engine::LayoutNow(content);

  const float visibleWidth = _scroll->Viewport().Size().x;
  if (content.Size().x <= visibleWidth) return;
  const float edge = content.LocalRect().x + visibleWidth - _rightEdge->Size().x;
  const auto getOverlap = [&](const auto& tab) { return tab->node().BoundsIn(content).Max().x - edge; };
  const auto firstHidden =
      std::ranges::find_if(_tabs, [&](const auto& tab) { return getOverlap(tab) > MaxOverlap; });
  const auto gaps = static_cast<float>(firstHidden - _tabs.begin() - 1);
  if (gaps < 1) return;
  settings.spacing += std::max(BestOverlap - getOverlap(*std::prev(firstHidden)), 0.0f) / gaps;
  row.SetSettings(settings);
  engine::LayoutNow(content);
}

void StatisticsWindowTabController::UpdateEdges() {
  const float position = _scroll->NormalisedPosition().x;
  _leftEdge->SetActive(_scroll->isHorizontal && position >= 0.01f);
  _rightEdge->SetActive(_scroll->isHorizontal && position <= 0.99f);

  const engine::Node& view = _scroll->Viewport();
  const float left = _leftEdge->IsSelfActive() ? _leftEdge->BoundsIn(view).Max().x : view.LocalRect().x;
  const float right = _rightEdge->IsSelfActive() ? _rightEdge->BoundsIn(view).x : view.LocalRect().Max().x;
  for (const auto& tab : _tabs) tab->FadeOutBeyond(view, left, right);
}

}  // namespace statistics
