/*
 * Moves a banner from one state to the next and leaves its content to the heir. Initialize has to
 * run first, since SetBannerState uses the animation that it sets. Show and Hide record whether
 * the banner is wanted, and OnEnable only reaches the heir while it is.
 */
#include "menu/banners/base_banner.h"

#include <stdexcept>
#include <utility>

namespace menu {

void BaseBanner::Describe(engine::Fields& fields) {
  fields.Optional("root", _root);
  fields.Optional("group", _group);
}

void BaseBanner::Initialize(std::unique_ptr<IBannerAnimation> animation) {
  _animation = std::move(animation);
  if (!_animation) _animation = std::make_unique<DefaultBannerAnimation>(GetRoot(), GetCanvasGroup());
  OnInitialize();
}

void BaseBanner::OnEnable() {
  if (_isShown) OnBecomeVisible();
}

void BaseBanner::OnFocus(bool hasFocus) {
  if (hasFocus && _isSubscribed) OnFocused();
}

void BaseBanner::Show() {
  _isShown = true;
  OnShow();
}

void BaseBanner::Hide() {
  _isShown = false;
  if (_animation) _animation->DoFinalize();
  // Without a face there is nothing to animate, so the state changes directly and OnStateUpdated
  // isn't called.
  if (_bannerView) return SetBannerState(BannerState::Hidden, false);
  _state = BannerState::Hidden;
}

void BaseBanner::Subscribe() {
  if (!CanSubscribe()) return;
  _isSubscribed = true;
  OnSubscribe();
}

void BaseBanner::Unsubscribe() {
  if (!_isSubscribed) return;
  _isSubscribed = false;
  OnUnsubscribe();
}

void BaseBanner::SetBannerState(BannerState state, bool animated, ui::Action onAnimationEnd) {
  using enum BannerState;
  if (state == _state) return;
  if (state == None) throw std::out_of_range("state");  // only allowed as the initial state
  // Set before the animation starts, so that its callback and OnStateUpdated already see the new
  // state.
  _state = state;
  if (state == Hidden)
    AnimateHide(animated, std::move(onAnimationEnd));
  else if (state == Active || state == ActiveStub)
    AnimateShow(animated, std::move(onAnimationEnd));
  OnStateUpdated();
}

}  // namespace menu
