#include "features/tournaments/host/ui_adapter.h"

#include "base/terms/window_ids.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"

namespace tournaments {

TournamentsUiAdapter::TournamentsUiAdapter(engine::Engine& engine, TournamentsController& controller,
                                           ui::WindowsManager::GlobalEvents& windows)
    : _engine(engine), _controller(controller) {
  for (auto* windowChanged : {&windows.OpenWindow, &windows.WindowClosed})
    _scope.Listen(*windowChanged, [this](ui::IWindowController&, ui::WindowsManager&) { TryShowPopUp(); });
}

ui::WindowsManager* TournamentsUiAdapter::GetWindowsManager() const {
  return core::ProjectContext::GetInstance<ui::WindowsManager>();
}

void TournamentsUiAdapter::RequestShowPopUp() {
  _needShowPopUp = true;
  TryShowPopUp();
}

void TournamentsUiAdapter::CancelRequestShowPopup() {
  _needShowPopUp = false;
  PopupCanceled.Invoke();
}

bool TournamentsUiAdapter::CanShowPopUp() const {
  if (!_needShowPopUp || !_engine.GetScenes().Find("Menu")) return false;
  const ui::WindowsManager* windows = GetWindowsManager();
  const ui::IWindowController* top = windows ? windows->GetTop() : nullptr;
  return top && top->IsShown() && top->ScreenId() == base::WindowsId::MainMenuWindow;
}

// Asks the main menu to show the pending popup if the menu is on top and accepts input. Checks this at the
// end of the frame, because the menu doesn't accept input yet when a window reports that it has closed.
void TournamentsUiAdapter::TryShowPopUp() {
  if (!_needShowPopUp) return;
  const auto requestPopupIfReady = [this] {
    const bool isMenuReady = CanShowPopUp() && GetWindowsManager()->GetTop()->IsSubscribed();
    if (isMenuReady) RequestPopup();
  };
  core::DelayFrames(_scope.WhileAlive(requestPopupIfReady), 1);
}

void TournamentsUiAdapter::ShowPopUp() {
  _needShowPopUp = false;
  _controller.TryShowPendingPopUp();
}

}  // namespace tournaments
