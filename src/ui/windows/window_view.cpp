#include "ui/windows/window_view.h"

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/input/input.h"

namespace ui {

void IWindowController::TakeMultiTouch(engine::Engine& engine) {
  bool& isMultiTouch = engine.GetInput().isMultiTouch;
  _wasMultiTouch = isMultiTouch;
  if (MultiTouch() != VardUiMultiTouch::Ignore) isMultiTouch = MultiTouch() == VardUiMultiTouch::Enabled;
}

void IWindowController::GiveMultiTouchBack(engine::Engine& engine) {
  if (MultiTouch() != VardUiMultiTouch::Ignore) engine.GetInput().isMultiTouch = _wasMultiTouch;
}

void WindowLook::Describe(engine::Fields& fields) {
  fields("statusBar", isStatusBar);
  fields("statusBarStyle", statusBarStyle);
  fields("oneOff", isOneOff);
  fields("multiTouch", multiTouch);
  fields.Optional("safeArea", safeArea);
}

void AbstractWindowView::Describe(engine::Fields& fields) {
  _look.Describe(fields);
  fields("orientation", _orientation);
}

void AbstractWindowView::OnDestroy() {
  Run(std::exchange(_finalizeCallback, nullptr));
}

void AbstractWindowView::Init() {
  _group = node().Get<engine::OpacityGroup>();
  _input = node().Get<engine::Canvas>();
  // Don't accept input before Subscribe is called, because a popup may cover the window before that.
  if (_input) _input->SetTakesInput(false);
  ShowAnimation = node().Get<IShowAnimation>();
  HideAnimation = node().Get<IHideAnimation>();
}

void AbstractWindowView::Show(bool playAnimation, Action onComplete) {
  if (const auto& safeArea = _look.safeArea; safeArea && !safeArea->IsApplied()) safeArea->Apply();
  if (!playAnimation || !ShowAnimation) return ShowLogic(std::move(onComplete));
  ShowAnimation->PlayShow([this] { ShowLogic({}); }, std::move(onComplete));
}

void AbstractWindowView::Hide(bool playAnimation, Action onComplete) {
  if (!playAnimation || !HideAnimation) return HideLogic(std::move(onComplete));
  HideAnimation->PlayHide([this] { HideLogic({}); }, std::move(onComplete));
}

void AbstractWindowView::ShowLogic(Action onComplete) {
  if (_group) {
    _group->SetAlpha(1);
    _group->SetInteractable(true);
    _group->SetBlocksInput(true);
  } else {
    node().SetActive(true);
  }
  node().SetAsLastSibling();
  Run(onComplete);
}

void AbstractWindowView::HideLogic(Action onComplete) {
  if (_group) {
    _group->SetAlpha(0);
    _group->SetInteractable(false);
    _group->SetBlocksInput(false);
  } else {
    node().SetActive(false);
  }
  Run(onComplete);
}

void AbstractWindowView::Subscribe() {
  if (_input) _input->SetTakesInput(true);
}

void AbstractWindowView::Unsubscribe() {
  if (_input) _input->SetTakesInput(false);
  OnUnsubscribe();
}

void AbstractWindowView::OnOrientationChanged(VardScreenOrientation orientation) {
  if (_look.safeArea) _look.safeArea->OnRotate(orientation);
}

void AbstractWindowView::Unload() {
  OnUnload();
  node().Destroy();
}

}  // namespace ui
