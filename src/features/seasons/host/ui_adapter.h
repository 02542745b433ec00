// Lets the seasonal events open and close windows of the core game.
#pragma once

#include "core/scene/tasks.h"
#include "features/seasons/live_ops_controller.h"
#include "game/flow/hooks/feature_links.h"
#include "game/flow/start/live_ops_level_start_resolver.h"
#include "menu/features.h"
#include "ui/loading/loading_wait.h"

namespace platform {
class VardUtils;
class VardZendesk;
}  // namespace platform
namespace ui {
class GameThemeManager;
}

namespace seasons {

class SudokuLiveOpsUiAdapter final : public ILiveOpsUiAdapter,
                                     public game::ILiveOpsLinks,
                                     public menu::ISudokuLiveOpsUiAdapter,
                                     public game::ILiveOpsLevelHost {
 public:
  struct Services {
    LiveOpsController& Controller;
    ui::WindowsManager& LiveOpsWindows;
    ui::WindowsManager& MainWindows;  // for windows that stay open when the scene changes
    const ui::GameThemeManager& Theme;
    platform::VardUtils& Device;
    platform::VardZendesk& HelpCenter;
  };
  explicit SudokuLiveOpsUiAdapter(Services services);

  bool LiveOpsUiActive() const;
  void SetStartScreenWindowsManager(ui::WindowsManager* windows);  // null while a level is shown

  void OpenStartScreen() override;
  void CloseStartScreen() override;
  void OpenLoadingScreen() override;
  void ReadyToShowEvent() override;
  void OpenAlertPopup(LiveOpsAlertPopupType alert) override;
  bool OpenLiveOpsScreenFromDeeplink(const std::string& link) override {
    return _services.Controller.OpenLiveOpsScreenFromDeeplink(link);
  }
  bool IsLoadingScreenOpened() const override { return _loading.IsShown(); }

  bool IsUniversalEvent() const override { return _services.Controller.IsUniversalEvent(); }
  bool IsPostcardEvent() const override;
  ui::WindowsManager* ClientWindowsManager() const override { return &_services.MainWindows; }
  void OnAppPopupStateChanged(bool isOpen) override {
    _isAskingAboutLevel = isOpen;
    AppPopupStateChanged.Invoke(isOpen);
  }
  void OnHideLiveOpsUi() override { HideLiveOpsUi.Invoke(); }

 private:
  Services _services;
  base::Ref<ui::WindowsManager> _startScreenWindows;
  ui::LoadingWait _loading;
  bool _isAskingAboutLevel = false;  // the player is being asked whether to continue a saved level
  core::Tasks _tasks;
  base::Scope _scope;
};

}  // namespace seasons
