// The tabs above the statistics pages, which can be scrolled if they don't fit on the screen.
#pragma once

#include "engine/canvas/opacity_group.h"
#include "engine/controls/scroll_view.h"
#include "engine/scene/layout.h"
#include "features/statistics/rules/statistics_pages.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"

namespace statistics {

class StatisticsTab final : public engine::Component {
 public:
  // Fields: button, label, labelOpacity, pill, onColour, offColour
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { SetSelected(_isSelected); }
  void SetPage(const StatisticsPage& page);
  void SetSelected(bool isSelected);
  // Hides the label if it would be cut off at one of these two positions in `view`.
  void FadeOutBeyond(const engine::Node& view, float left, float right);
  ui::VardButton& Button() const { return *_button; }

 private:
  base::Ref<ui::VardButton> _button;
  base::Ref<ui::LocalizedText> _label;
  base::Ref<engine::OpacityGroup> _labelOpacity;
  base::Ref<engine::Node> _selectionBackground;
  base::Colour _selectedColour;
  base::Colour _deselectedColour;
  bool _isSelected = false;
};

class StatisticsWindowTabController final : public engine::Component {
 public:
  // Fields: scroll, tab (a template), leftEdge, rightEdge (each is visible if there are more tabs on its
  // side)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnRectChanged() override { SnapToCurrentTabButton(false); }

  void SetPages(const std::vector<StatisticsPage>& pages);
  void SetTab(int index, bool animate);
  base::Signal<int> TabClicked;

 private:
  void SnapToCurrentTabButton(bool animate);
  // If not all tabs fit, increases their spacing, so that the first ones fill the strip. Otherwise, there
  // would be a gap where the label of the next tab is hidden.
  void SpreadTabs();
  void UpdateEdges();

  base::Ref<engine::ScrollView> _scroll;
  engine::Template _tabTemplate;
  base::Ref<engine::Node> _leftEdge;
  base::Ref<engine::Node> _rightEdge;
  std::vector<base::Ref<StatisticsTab>> _tabs;
  base::Ref<StatisticsTab> _selectedTab;
  engine::Tween _scrollAnimation;
};

}  // namespace statistics
