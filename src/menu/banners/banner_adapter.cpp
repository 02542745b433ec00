#include "menu/banners/banner_adapter.h"

#include <utility>

namespace menu {

void BannerAdapterBase::Initialize(const BannerContext& context) {
  if (!ShouldInit()) return;
  _isInitialized = true;
  Data = context.Data;
  OnInitialize(context);
}

void BannerAdapterBase::Subscribe() {
  if (_isSubscribed) return;
  _isSubscribed = true;
  OnSubscribe();
}

void BannerAdapterBase::Unsubscribe() {
  if (!_isSubscribed) return;
  _isSubscribed = false;
  OnUnsubscribe();
}

void BannerAdapterBase::SetShown(bool isShown) {
  node().SetActive(isShown);
  if (isShown)
    OnShow();
  else
    OnHide();
}

void BannerAdapterBase::OnShow() {
  _isShown = true;
  BannerShown.Invoke(*this);
}

void BannerAdapterBase::OnHide() {
  _isShown = false;
  BannerHidden.Invoke(*this);
}

}  // namespace menu
