#include "ui/loading/ad_warning_window.h"

#include "base/terms/window_ids.h"
#include "engine/engine.h"
#include "ui/transitions/global_fade.h"

namespace ui {

namespace {
constexpr float WarningDuration = 1;
}

void AdWarningWindowView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("loader", _loaderRect);
  fields("loaderSpeed", _loaderSpeed);
}

void AdWarningWindowView::OnUpdate() {
  _loaderRect->SetRotation(_loaderRect->Rotation() + _loaderSpeed * Direction * engine().DeltaTime());
}

std::string AdWarningWindowController::ScreenId() const {
  return std::string(base::WindowsId::AdWarning);
}

void AdWarningWindowController::Open(AdWarningWindowSettings settings) {
  View().Direction = Localization() && Localization()->IsArabic() ? -1 : 1;
  _timer.Kill();
  _timer = engine().GetTweens().Add(WarningDuration, {});
  _timer.LinkTo(View()).OnComplete([callback = std::move(settings.Callback)] {
    if (GlobalFade* fade = GlobalFade::Instance()) fade->ShowInstant();
    Run(callback);
  });
}

}  // namespace ui
