#include "features/cross_promo/screens/cross_promo_window.h"

#include "core/scene/frames.h"
#include "features/cross_promo/rules/cross_promo_analytics.h"
#include "menu/options/options_actions.h"
#include "ui/transitions/window_transitions.h"
#include "ui/windows/windows_manager.h"

namespace cross_promo {

namespace {
constexpr float LinkDelay = 0.3f;  // seconds of real time
}

void CrossPromoPopupView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("play", PlayButton);
  fields("cancel", CancelButton);
  fields("title", Title);
}

void CrossPromoPopupController::OnInit() {
  if (Localization() && !HasBoldTitle(Localization()->GetLanguageCode()))
    View().Title->SetFontStyle(ui::ProjectFontStyle::Title2Default);
}

void CrossPromoPopupController::OnSubscribe() {
  View().OnClick(View().PlayButton, [this] { OnPlayClicked(); });
  View().OnClick(View().CancelButton, [this] {
    CrossPromoAnalytics::SendCrossPromoPopupClose();
    Manager().Back();
  });
}

bool CrossPromoPopupController::OnBackKey() {
  Manager().Back();
  return true;
}

void CrossPromoPopupController::OnPlayClicked() {
  if (_linkRoutine.IsRunning()) return;
  CrossPromoAnalytics::SendCrossPromoPopupAccept();
  const auto closeAndOpenLink = [self = base::Ref(this)] {
    if (self && self->IsSubscribed()) self->Manager().Back(std::make_shared<ui::EmptyTransition>());
    menu::OptionsButtonActions::OpenPromotedApp();
  };
  _linkRoutine = core::InvokeAction(closeAndOpenLink, LinkDelay, core::RealTime::Yes);
}

}  // namespace cross_promo
