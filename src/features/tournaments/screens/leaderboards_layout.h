// Divides the space below the header between the tabs, the leaderboards and the play button.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/node.h"
#include "ui/controls/segmented_controls.h"

namespace tournaments {

// Sizes in canvas units. Values with "Tab" in the name are for tablets.
struct LayoutConfig {
  float controlsTopOffset = 12;
  float leaderboardsControlsOffset = 16;
  float leaderboardsControlsOffsetTab = 12;
  float leaderboardsTopOffset = 4;
  float leaderboardsTopOffsetTab = 24;
  float leaderboardsTopOffsetTabLandscape = 16;
  float buttonWidth = 295;
  float buttonWidthTab = 343;
  float spaceHeight = 16;
};

class LeaderboardsLayoutConfigurator final : public engine::Component {
 public:
  // Fields: tabs, boards, button (optional); plus all fields of LayoutConfig
  void Describe(engine::Fields& fields) override;

  void ConfigureView(bool hasSegmentedControls);
  ui::SegmentedControls& SegmentedControls() const { return *_tabs; }

 private:
  float GetLeaderboardTopOffset(bool hasSegments) const;

  LayoutConfig _layout;
  base::Ref<ui::SegmentedControls> _tabs;
  base::Ref<engine::Node> _boards;
  base::Ref<engine::Node> _button;
};

}  // namespace tournaments
