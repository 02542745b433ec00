#include "features/tournaments/screens/base_banner.h"

#include <stdexcept>
#include <utility>

namespace tournaments {

void BaseBanner::Describe(engine::Fields& fields) {
  fields.Optional("root", _root);
  fields.Optional("group", _group);
}

void BaseBanner::Initialize(std::unique_ptr<menu::IBannerAnimation> animation) {
  _animation = std::move(animation);
  OnInitialize();
}

menu::IBannerAnimation& BaseBanner::Animation() {
  if (!_animation) _animation = std::make_unique<menu::DefaultBannerAnimation>(GetRoot(), GetCanvasGroup());
  return *_animation;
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
  Animation().DoFinalize();
  if (HasBannerView()) return SetBannerState(BannerState::Hidden, false);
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

void BaseBanner::SetBannerState(BannerState state, bool animated, ui::Action callback) {
  using enum BannerState;
  if (state == _state) return;
  const bool isVisible = state == Active || state == ActiveStub;
  const bool isValid = isVisible || state == Hidden || state == Loading;
  if (!isValid) throw std::out_of_range("state");
  _state = state;
  if (state == Hidden)
    AnimateHide(animated, std::move(callback));
  else if (isVisible)
    AnimateShow(animated, std::move(callback));
  OnStateUpdated();
}

}  // namespace tournaments
