// The menu's tile of the current event. It decides whether it is seen, makes the event's own face for it, and
// answers a tap with the event's screen, or with why that can't open yet.
#pragma once

#include <memory>

#include "features/seasons/screens/banner/banner_view.h"
#include "features/seasons/screens/banner/start_screen_popup_provider.h"
#include "menu/banners/banner_animation.h"

namespace seasons {

enum class LiveOpsBannerState { None = 0, Hidden = 1, Active = 4 };

class LiveOpsBanner final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // root (what comes and goes), group; both may be left out
  void OnDestroy() override;

  // Without an animation it has the usual one. Without the seasonal events it stays hidden for good.
  void Initialize(std::unique_ptr<menu::IBannerAnimation> animation);
  void Show();
  void Hide();
  void Subscribe();
  void Unsubscribe();

  engine::Node& GetRoot() const { return _root ? *_root : node(); }
  engine::OpacityGroup* GetCanvasGroup() const { return _group.Get(); }
  LiveOpsBannerState State() const { return _state; }
  bool IsBannerActive() const { return _state == LiveOpsBannerState::Active; }
  bool IsBannerVisible() const { return _face.view && _face.view->node().IsActive(); }
  const std::shared_ptr<LiveOpsStartScreenPopupProvider>& StartScreenPopupProvider() const { return _popups; }

 private:
  struct Face {
    base::Ref<LiveOpsBannerView> view;
    std::shared_ptr<ui::Pack> pack;  // for the view fades out after its event has gone
    int eventId = NoEvent;
  };

  void ListenToController();
  void UpdateState();
  void ShowRunning(LiveOpsEvent& event);
  void ShowEnded(const LiveOpsEvent& event);
  void SetActive(bool animated);
  void SetHidden(bool animated, ui::Action callback = {});
  bool TryCreateBanner(const LiveOpsEvent& event);
  void DestroyView();
  void SubscribeView();
  void OnBannerClick();
  void OnTimerFinished();
  void OnFinishPopupClosed(const ui::Action& continuation);

  base::Ref<engine::Node> _root;
  base::Ref<engine::OpacityGroup> _group;
  base::Ref<LiveOpsController> _controller;
  std::unique_ptr<menu::IBannerAnimation> _animation;
  std::shared_ptr<LiveOpsStartScreenPopupProvider> _popups;
  Face _face;
  LiveOpsBannerState _state = LiveOpsBannerState::None;
  bool _isShown = false;        // the menu is
  bool _isBannerShown = false;  // the tile is
  bool _isSubscribed = false;
  bool _isNeedUpdate = false;
  base::Scope _listening;
};

}  // namespace seasons
