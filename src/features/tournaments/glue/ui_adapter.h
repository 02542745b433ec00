// Lends the module the game's windows, and lets its popups come only over the main menu.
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

  // For the menu, which has other popups to take turns with.
  bool CanShowPopUp() const;
  void ShowPopUp();
  void RequestPopup();  // if one waits, wherever the player is
  base::Signal<> PopupRequested;
  base::Signal<> PopupCanceled;

  void Detach() { _scope.Clear(); }  // before the module ends

 private:
  void TryShowPopUp();

  engine::Engine& _engine;
  TournamentsController& _controller;
  bool _needShowPopUp = false;
  base::Scope _scope;
};

}  // namespace tournaments
