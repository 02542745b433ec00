// A banner with a few states between which it animates. The heir says which state it is in and what it shows.
#pragma once

#include <memory>

#include "menu/banners/banner_animation.h"

namespace menu {

enum class BannerState { None = 0, Hidden = 1, Active = 4, Loading = 5, ActiveStub = 6 };

class BaseBanner : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // root (none: its node), group; both may be left out
  void OnEnable() override;
  void OnFocus(bool hasFocus) override;

  void Initialize(std::unique_ptr<IBannerAnimation> animation = nullptr);  // none: the default one
  void Show();
  void Hide();
  void Subscribe();
  void Unsubscribe();

  BannerState State() const { return _state; }
  engine::Node& GetRoot() const { return _root ? *_root : node(); }
  engine::OpacityGroup* GetCanvasGroup() const { return _group.Get(); }

 protected:
  // Nothing happens for the present state. The callback runs when an animation ends, so never for Loading.
  void SetBannerState(BannerState state, bool animated, ui::Action callback = {});
  void AnimateShow(bool animated, ui::Action callback) { _animation->Show(animated, std::move(callback)); }
  void AnimateHide(bool animated, ui::Action callback) { _animation->Hide(animated, std::move(callback)); }
  bool IsShown() const { return _isShown; }
  bool IsSubscribed() const { return _isSubscribed; }

  virtual bool CanSubscribe() const { return !_isSubscribed; }
  virtual void OnStateUpdated() {}
  virtual void OnShow() { UpdateBannerState(); }
  virtual void OnInitialize() = 0;
  virtual void OnBecomeVisible() = 0;
  virtual void OnSubscribe() = 0;
  virtual void OnUnsubscribe() = 0;
  virtual void OnFocused() = 0;
  virtual void UpdateBannerState() = 0;

  base::Ref<engine::Component> _bannerView;  // the face that the heir has made, if any

 private:
  base::Ref<engine::Node> _root;
  base::Ref<engine::OpacityGroup> _group;
  std::unique_ptr<IBannerAnimation> _animation;
  BannerState _state = BannerState::None;
  bool _isSubscribed = false;
  bool _isShown = false;
};

}  // namespace menu
