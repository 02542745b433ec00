// The current event's banner on the main menu. Tapping it opens the event's screen, or explains why that
// isn't possible yet.
#pragma once

#include <memory>

#include "features/seasons/screens/banner/banner_view.h"
#include "features/seasons/screens/banner/start_screen_popup_provider.h"
#include "menu/banners/banner_animation.h"

namespace seasons {

enum class LiveOpsBannerState { None = 0, Hidden = 1, Active = 4 };

class LiveOpsBanner final : public engine::Component {
 public:
  // Fields, both optional: root (the node to show and hide), group (the opacity group that fades the banner)
  void Describe(engine::Fields& fields) override;
  void OnDestroy() override;

  // If `animation` is null, the default one is used.
  void Initialize(std::unique_ptr<menu::IBannerAnimation> animation);
  void Show();
  void Hide();
  void Subscribe();
  void Unsubscribe();

  engine::Node& GetRoot() const { return _root ? *_root : node(); }
  engine::OpacityGroup* GetCanvasGroup() const { return _group.Get(); }
  LiveOpsBannerState State() const { return _state; }
  bool IsBannerActive() const { return _state == LiveOpsBannerState::Active; }
  bool IsBannerVisible() const { return _loaded.view && _loaded.view->node().IsActive(); }
  const std::shared_ptr<LiveOpsStartScreenPopupProvider>& StartScreenPopupProvider() const { return _popups; }

 private:
  struct LoadedView {
    base::Ref<LiveOpsBannerView> view;
    std::shared_ptr<ui::Pack> pack;  // still needed by the view while it fades out
    int eventId = NoEvent;
  };

  void CreatePopupProvider();
  void RenewControllerSubscriptions();
  void UpdateState();
  void ShowRunningEvent(LiveOpsEvent& event);
  void StoreAndReportShownBanner(LiveOpsEvent& event);
  void ShowEndedEvent(const LiveOpsEvent& event);
  void ShowResultPopupOverBanner();
  void ShowBanner(bool isAnimated);
  void HideBanner(bool isAnimated, ui::Action callback = {});
  bool TryCreateBanner(const LiveOpsEvent& event);
  void DestroyView();
  void SubscribeView();
  void OnBannerClick();
  void OnTimerFinished();
  void OnFinishPopupClosed(const ui::Action& continuation);
  void ReplaceBannerOfFinishedEvent();

  base::Ref<engine::Node> _root;
  base::Ref<engine::OpacityGroup> _group;
  base::Ref<LiveOpsController> _controller;
  std::unique_ptr<menu::IBannerAnimation> _animation;
  std::shared_ptr<LiveOpsStartScreenPopupProvider> _popups;
  LoadedView _loaded;
  LiveOpsBannerState _state = LiveOpsBannerState::None;
  bool _isShown = false;       // the menu is shown
  bool _isSubscribed = false;  // the menu accepts input
  bool _isNeedUpdate = false;  // the next Subscribe() must call UpdateState()
  base::Scope _controllerSubscriptions;
};

}  // namespace seasons
