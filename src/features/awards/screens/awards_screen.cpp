#include "features/awards/screens/awards_screen.h"

#include "base/terms/window_ids.h"
#include "engine/motion/animate.h"
#include "features/awards/awards_analytics.h"
#include "ui/transitions/vard_transition.h"
#include "ui/windows/windows_manager.h"

namespace awards {

using ui::VardTransition;

void AwardsScreenVc::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("content", _content);
  fields("toast", _toast);
  fields("back", _backButton);
  fields("done", _doneButton);
  fields.Optional("scrim", _scrim);
}

std::string AwardsScreenVc::ScreenId() const {
  return std::string(base::WindowsId::AwardsScreen);
}

void AwardsScreenVc::ShowLogic(ui::Action onComplete) {
  _backButton->node().SetActive(_data.IsBackButtonType);
  _doneButton->node().SetActive(!_data.IsBackButtonType);
  node().SetActive(true);  // the content can only measure itself while it is active
  _content->ShowLogic();
  if (_scrim) engine::FadeTo(*_scrim, 1, VardTransition::AnimationDuration).From(0);
  AbstractWindowViewController::ShowLogic(std::move(onComplete));
}

void AwardsScreenVc::OnSubscribe() {
  _content->OnSubscribe();
  for (const auto& button : {_backButton, _doneButton})
    _inputSubscriptions.Listen(button->Clicked, [this] { OnDone(); });
  if (_scrim) _inputSubscriptions.Listen(_scrim->node().Get<ui::VardButton>()->Clicked, [this] { OnDone(); });
}

void AwardsScreenVc::OnUnsubscribe() {
  _content->OnUnsubscribe();
  _inputSubscriptions.Clear();
}

void AwardsScreenVc::HideLogic(ui::Action onComplete) {
  _content->HideLogic();
  AbstractWindowViewController::HideLogic(std::move(onComplete));
}

void AwardsScreenVc::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  AbstractWindowViewController::OnOrientationChanged(orientation);
  _content->OnOrientationChanged();
}

bool AwardsScreenVc::OnBackKey() {
  OnDone();
  return true;
}

void AwardsScreenVc::OnDone() {
  AwardsGallery::Instance()->PlayClick();
  Analytics::Action(AwardsActions::back);
  _content->BeforeHideWithTransition();
  if (_scrim) engine::FadeTo(*_scrim, 0, VardTransition::AnimationDuration);
  const auto slideDown =
      std::make_shared<VardTransition>(ui::VardTransitionType::Back, ui::VardTransitionDirection::UpToDown);
  Manager().Back(_data.CloseTransition ? _data.CloseTransition : slideDown);
}

}  // namespace awards
