// The base class of the tournament banner. Shows and hides the banner with an animation. The subclass creates
// the banner's content, and chooses its state in UpdateBannerState.
#pragma once

#include <memory>

#include "menu/banners/banner_animation.h"

namespace tournaments {

enum class BannerState { None = 0, Hidden = 1, Active = 4, Loading = 5, ActiveStub = 6 };

class BaseBanner : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // optional fields: root (this node by default), group
  void OnEnable() override;
  void OnFocus(bool hasFocus) override;

  // Sets the animation. If `animation` is null, the default animation is used.
  void Initialize(std::unique_ptr<menu::IBannerAnimation> animation = nullptr);
  void Show();
  void Hide();
  void Subscribe();
  void Unsubscribe();

  BannerState State() const { return _state; }
  engine::Node& GetRoot() const { return _root ? *_root : node(); }
  engine::OpacityGroup* GetCanvasGroup() const { return _group.Get(); }

 protected:
  // Does nothing if the banner already has this state. `callback` is called after the animation, but never
  // for the Loading state, which has none.
  void SetBannerState(BannerState state, bool animated, ui::Action callback = {});
  bool IsSubscribed() const { return _isSubscribed; }

  virtual void UpdateBannerState() = 0;    // calls SetBannerState with the state that is needed now
  virtual bool HasBannerView() const = 0;  // whether there is any content that could be visible
  virtual void OnStateUpdated() {}         // the state has changed, and the animation has started
  virtual void OnInitialize() {}
  virtual void OnSubscribe() {}
  virtual void OnUnsubscribe() {}
  virtual void OnFocused() {}  // the game has returned to the foreground while the banner was subscribed

  // --- Currently not overridden
  virtual bool CanSubscribe() const { return !_isSubscribed; }
  virtual void OnShow() { UpdateBannerState(); }
  virtual void OnBecomeVisible() {}  // the node was enabled after Show
  void AnimateShow(bool animated, ui::Action callback) { Animation().Show(animated, std::move(callback)); }
  void AnimateHide(bool animated, ui::Action callback) { Animation().Hide(animated, std::move(callback)); }

 private:
  menu::IBannerAnimation& Animation();

  base::Ref<engine::Node> _root;
  base::Ref<engine::OpacityGroup> _group;
  std::unique_ptr<menu::IBannerAnimation> _animation;  // use Animation() instead, which is never null
  BannerState _state = BannerState::None;
  bool _isSubscribed = false;
  bool _isShown = false;
};

}  // namespace tournaments
