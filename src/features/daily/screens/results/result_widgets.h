// The list of widgets on the screen after a daily challenge level, and components that adapt the layout to
// it.
#pragma once

#include "engine/canvas/groups.h"
#include "engine/controls/scroll_view.h"
#include "game/flow/hooks/win_widgets.h"
#include "ui/device/device_specific.h"

namespace daily {

// Gives its node a different layout size if the screen shows widgets.
class DailyChallengeWinScreenWidgetsDependentLayoutElement final : public ui::DeviceSpecificComponent {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: withWidgets, withoutWidgets
  void SetHasWidgets(bool hasWidgets);

 private:
  void OnAwake() override { SetHasWidgets(_hasWidgets); }
  void OnOrientationChanged(ui::VardScreenOrientation) override { SetHasWidgets(_hasWidgets); }

  ui::DeviceSpecificValue<ui::LayoutElementSettings> _withWidgets;
  ui::DeviceSpecificValue<ui::LayoutElementSettings> _withoutWidgets;
  bool _hasWidgets = false;
};

// An empty space. On tablets, its height depends on the height of the safe area. If the screen shows no
// widgets, this only applies if `withoutWidgetsToo` is true.
class DailyChallengeWinScreenDynamicEmptySpace final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: share, safeArea, withoutWidgetsToo
  void UpdateHeight(bool hasWidgets);

 private:
  ui::DeviceSpecificFloat _heightFraction;
  base::Ref<engine::Node> _safeArea;
  bool _withoutWidgetsToo = false;
};

class ResultWidgets final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: scroll, spacer (a template), topVeil, bottomVeil
  void OnUpdate() override;

  // Shows only widgets for which `configureWidget` returns true.
  void UpdateWidgets(const game::WinScreenWidgets& wrappers,
                     const std::function<bool(game::AbstractWidgetController&)>& configureWidget);
  void ClearWidgets();
  game::WinScreenWidgets Wrappers() const;
  void ForEach(std::string_view hook,
               const std::function<void(game::AbstractWidgetController&)>& action) const;
  engine::Sequence RevealWidgets();  // shows the widgets one after another
  void ScrollToTop();

 private:
  struct ShownWidget {
    std::shared_ptr<game::WinScreenWidgetWrapper> wrapper;
    base::Ref<engine::Node> spacer;  // the gap below the widget; null for the last one
  };
  // Returns null if `configureWidget` has rejected the widget.
  game::AbstractWidgetController* TryCreateWidget(
      game::WinScreenWidgetWrapper& wrapper,
      const std::function<bool(game::AbstractWidgetController&)>& configureWidget);
  void OnWidgetStateChanged();
  void UpdateWidgetLayout(bool hasWidgets);

  base::Ref<engine::ScrollView> _scroll;
  engine::Template _spacer;
  base::Ref<engine::OpacityGroup> _topFadingEdge;
  base::Ref<engine::OpacityGroup> _bottomFadingEdge;
  std::vector<ShownWidget> _shownWidgets;
  bool _hasWidgets = false;
};

}  // namespace daily
