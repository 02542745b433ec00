#include "ui/loading/app_icon_views.h"

#include "core/settings/project_settings.h"
#include "engine/draw/image.h"
#include "engine/motion/animate.h"

namespace ui {

void AppIcon::Describe(engine::Fields& fields) {
  fields("group", _canvasGroup);
  fields("iconParent", _iconParent);
  fields("icon", _appIcon);
}

void AppIcon::OnCreate() {
  _appIcon->SetPicture(std::string(core::SudokuProjectSettings().splashScreenAppIcon));
  _iconParent->SetActive(true);
  _initialScale = _iconParent->Scale();
  _initialAlpha = _canvasGroup->Alpha();
}

void AppIcon::Play(Action onComplete) {
  _animation.Kill();
  _animation = engine::MakeSequence(*this);
  _animation.Append(engine::FadeTo(*_canvasGroup, 1, Duration).From(_initialAlpha))
      .Join(engine::ScaleTo(*_iconParent, 1, Duration).From(_initialScale))
      .OnComplete(std::move(onComplete));
}

void LoadingView::Describe(engine::Fields& fields) {
  AbstractWindowView::Describe(fields);
  fields("icon", _icon);
}

void LoadingView::Open(Action onShown) {
  Init();
  _icon->Play(std::move(onShown));
}

void SplashWindowView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("icon", _icon);
  fields("animates", _enableAnimation);
}

void SplashWindowView::ShowLogic(Action onComplete) {
  BaseWindowView::ShowLogic(std::move(onComplete));
  if (_enableAnimation) _icon->Play([this] { Run(OnAnimationComplete); });
}

void SplashWindowView::Dispose() {
  if (_icon) _icon->Stop();
}

}  // namespace ui
