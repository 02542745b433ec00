#include "features/tournaments/screens/leaderboards_layout.h"

#include "core/device/screen_utils.h"
#include "engine/scene/fields.h"

namespace tournaments {

void LeaderboardsLayoutConfigurator::Describe(engine::Fields& fields) {
  fields("tabs", _tabs);
  fields("boards", _boards);
  fields.Optional("button", _button);
  fields("controlsTopOffset", _layout.controlsTopOffset);
  fields("leaderboardsControlsOffset", _layout.leaderboardsControlsOffset);
  fields("leaderboardsControlsOffsetTab", _layout.leaderboardsControlsOffsetTab);
  fields("leaderboardsTopOffset", _layout.leaderboardsTopOffset);
  fields("leaderboardsTopOffsetTab", _layout.leaderboardsTopOffsetTab);
  fields("leaderboardsTopOffsetTabLandscape", _layout.leaderboardsTopOffsetTabLandscape);
  fields("buttonWidth", _layout.buttonWidth);
  fields("buttonWidthTab", _layout.buttonWidthTab);
  fields("spaceHeight", _layout.spaceHeight);
}

float LeaderboardsLayoutConfigurator::GetLeaderboardTopOffset(bool hasSegments) const {
  if (!core::ScreenUtils::IsTablet())
    return hasSegments ? _layout.leaderboardsControlsOffset : _layout.leaderboardsTopOffset;
  if (hasSegments) return _layout.leaderboardsControlsOffsetTab;
  return core::ScreenUtils::IsLandscape() ? _layout.leaderboardsTopOffsetTabLandscape
                                          : _layout.leaderboardsTopOffsetTab;
}

void LeaderboardsLayoutConfigurator::ConfigureView(bool hasSegmentedControls) {
  _tabs->SetPanelState(hasSegmentedControls);
  _tabs->node().SetY(-_layout.controlsTopOffset);
  const float tabsHeight = hasSegmentedControls ? _layout.controlsTopOffset + _tabs->node().Size().y : 0;
  _boards->SetUpperRightOffset(
      {_boards->UpperRightOffset().x, -tabsHeight - GetLeaderboardTopOffset(hasSegmentedControls)});
  if (!_button) return;
  _boards->SetLowerLeftOffset(
      {_boards->LowerLeftOffset().x, _button->UpperRightOffset().y + _layout.spaceHeight});
  _button->SetSize(engine::Axis::Horizontal,
                   core::ScreenUtils::IsTablet() ? _layout.buttonWidthTab : _layout.buttonWidth);
}

}  // namespace tournaments
