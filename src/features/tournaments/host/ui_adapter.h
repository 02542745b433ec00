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

  // The main menu calls CanShowPopUp and ShowPopUp when it is the tournaments' turn to show a popup.
  bool CanShowPopUp() const;
  void ShowPopUp();
  void RequestPopup();  // asks the menu to show the pending popup, without checking whether it can
  base::Signal<> PopupRequested;
  base::Signal<> PopupCanceled;

  void Detach() { _scope.Clear(); }  // call this before the module is destroyed

 private:
  void TryShowPopUp();

  engine::Engine& _engine;
  TournamentsController& _controller;
  bool _needShowPopUp = false;
  base::Scope _scope;
};

}  // namespace tournaments
