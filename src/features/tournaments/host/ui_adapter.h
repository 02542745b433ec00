// Gives the tournaments module access to the game's windows. Popups that the module requests are shown over
// the main menu.
#pragma once

#include "base/scope.h"
#include "features/tournaments/tournaments_controller.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

class TournamentsUiAdapter final : public ITournamentsUiAdapter {
 public:
  TournamentsUiAdapter(engine::Engine& engine, TournamentsController& controller,
                       ui::WindowsManager::GlobalEvents& windows);

  ui::WindowsManager* GetWindowsManager() const override;
  void RequestShowPopUp() override;
  void CancelRequestShowPopup() override;

  // --- for the main menu
  base::Signal<> PopupRequested;  // a popup is pending, and the menu is ready to show it
  base::Signal<> PopupCanceled;
  bool CanShowPopUp() const;  // whether a popup is pending and the menu is on top
  void ShowPopUp();           // shows the pending popup

  // --- Currently unused outside this class
  // Raises PopupRequested if a popup is pending, even if the menu isn't ready.
  void RequestPopup() {
    if (_needShowPopUp) PopupRequested.Invoke();
  }

 private:
  void TryShowPopUp();

  engine::Engine& _engine;
  TournamentsController& _controller;
  bool _needShowPopUp = false;
  base::Scope _scope;
};

}  // namespace tournaments
