#include "ui/loading/loading_screens.h"

#include "ui/windows/windows_manager.h"

namespace ui {

void VardLoadingScreenView::Describe(engine::Fields& fields) {
  AbstractWindowView::Describe(fields);
  fields("back", _backButton);
}

void VardLoadingScreenController::Open(VardLoadingScreenData data) {
  _data = std::move(data);
  if (_data->SortingOrder) View().node().SetOrder(*_data->SortingOrder);
}

void VardLoadingScreenController::OnSubscribe() {
  View().OnSubscribe([this] { OnBackKey(); });
}

void VardLoadingScreenController::OnHide(bool playAnimation, Action onComplete) {
  AbstractWindowController::OnHide(playAnimation, std::move(onComplete));
  if (_data) Run(_data->OnClose);
}

bool VardLoadingScreenController::OnBackKey() {
  // Use a copy, because a callback may open this window again, which replaces `_data`.
  const std::optional<VardLoadingScreenData> data = _data;
  if (!data || data->NeedBackInvokeOnBackButtonClick) Manager().Back();
  if (data) Run(data->OnBackButtonClick);
  return true;
}

void LoadingScreen::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("back", _backButton);
}

void LoadingScreen::OnSubscribe() {
  _backSubscription = _backButton->Subscribe([this] { OnBackKey(); });
}

bool LoadingScreen::OnBackKey() {
  Manager().Back();
  return true;
}

void LoadingScreen::HideLogic(Action onComplete) {
  Run(std::exchange(_screenClosed, nullptr));
  AbstractWindowViewController::HideLogic(std::move(onComplete));
}

}  // namespace ui
