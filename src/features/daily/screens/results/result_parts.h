// The two halves of a result screen: the star with its rays, and the list of widgets that it scrolls with.
#pragma once

#include "engine/canvas/groups.h"
#include "engine/controls/scroll_view.h"
#include "features/daily/screens/small_views.h"
#include "game/flow/hooks/win_widgets.h"
#include "ui/device/device_specific.h"

namespace daily {

class ResultStar final : public engine::Component {
 public:
  // fill, preview (shrinks), sky, rays (follow), light (their graphic)
  void Describe(engine::Fields& fields) override;
  void OnLateUpdate() override;

  float Progress() const { return _progress; }
  void SetProgress(float progress);
  engine::Node& Preview() const { return *_preview; }
  engine::Graphic& Light() const { return *_light; }
  void Settle();    // where it stands now, it is at rest
  void ComeBack();  // into view, for its flight

 private:
  float TopOfWindow() const;

  base::Ref<engine::Image> _fill;
  base::Ref<engine::Node> _preview;
  base::Ref<EveningSky> _sky;
  base::Ref<engine::OpacityGroup> _rays;
  base::Ref<engine::Graphic> _light;
  float _progress = 0;
  std::optional<base::Vec2> _rest;  // in the world
};

// Marks the group of its node as one that goes when the star is collected.
class ResultFadesOut final : public engine::Component {
 public:
  engine::OpacityGroup& Group() const { return *node().Get<engine::OpacityGroup>(); }
};

// A layout element with other sizes when there are widgets.
class DailyChallengeWinScreenWidgetsDependentLayoutElement final : public ui::DeviceSpecificComponent {
 public:
  void Describe(engine::Fields& fields) override;  // withWidgets, withoutWidgets
  void SetHasWidgets(bool hasWidgets);

 private:
  void OnAwake() override { SetHasWidgets(_hasWidgets); }
  void OnOrientationChanged(ui::VardScreenOrientation) override { SetHasWidgets(_hasWidgets); }

  ui::DeviceSpecificValue<ui::LayoutElementSettings> _withWidgets;
  ui::DeviceSpecificValue<ui::LayoutElementSettings> _withoutWidgets;
  bool _hasWidgets = false;
};

// On tablets, a share of the safe area's height.
class DailyChallengeWinScreenDynamicEmptySpace final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // share, safeArea, withoutWidgetsToo
  void UpdateHeight(bool hasWidgets);

 private:
  ui::DeviceSpecificFloat _share;
  base::Ref<engine::Node> _safeArea;
  bool _withoutWidgetsToo = false;
};

class ResultWidgets final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // scroll, spacer (a template), topVeil, bottomVeil
  void OnUpdate() override;

  // `isWanted` may refuse a widget that has nothing to show.
  void UpdateWidgets(const game::WinScreenWidgets& wrappers,
                     const std::function<bool(ui::AbstractWidgetController&)>& isWanted);
  void ClearWidgets();
  game::WinScreenWidgets Wrappers() const;
  void ForEach(std::string_view hook, const std::function<void(ui::AbstractWidgetController&)>& action) const;
  engine::Sequence Reveal();  // one after another
  void ScrollToTop();

 private:
  struct Entry {
    std::shared_ptr<game::WinScreenWidgetWrapper> wrapper;
    base::Ref<engine::Node> spacer;  // below it; none after the last
  };
  void OnWidgetStateChanged();
  void UpdateWidgetLayout(bool hasWidgets);

  base::Ref<engine::ScrollView> _scroll;
  engine::Template _spacer;
  base::Ref<engine::OpacityGroup> _topVeil;
  base::Ref<engine::OpacityGroup> _bottomVeil;
  std::vector<Entry> _entries;
  bool _hasWidgets = false;
};

}  // namespace daily
