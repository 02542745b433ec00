#include "menu/popups/fast_giant_delete_popup.h"

#include "base/terms/window_ids.h"
#include "game/levels/difficulty/fast_giant_delete_controller.h"
#include "menu/popups/start_level_from_popup.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/popups/simple_popup.h"
#include "ui/windows/windows_manager.h"

namespace menu {

using base::LevelDifficulty;
using base::WindowsId;
using platform::ScreensAnalytics;

FastGiantDeleteMainScreenPopup::FastGiantDeleteMainScreenPopup(
    ui::WindowsManager& windows, game::FastGiantDeleteController& deleteController)
    : _windows(windows), _deleteController(deleteController) {
  AddPopupCloseListener(windows, WindowsId::FastGiantDeletePopup);
}

bool FastGiantDeleteMainScreenPopup::TryShow() {
  if (!_deleteController.NeedShowPopup()) return false;
  OpenFastGiantDeletePopup(_windows,
                           {_deleteController.OpenDifficulty(),
                            [&deleteController = _deleteController] { deleteController.OnClickPopup(); }});
  return true;
}

static std::string_view FindReason(LevelDifficulty offeredDifficulty) {
  if (offeredDifficulty == LevelDifficulty::Undefined) return "no";
  return offeredDifficulty == LevelDifficulty::Easy ? "fast" : "giant";
}

void OpenFastGiantDeletePopup(ui::WindowsManager& windows, FastGiantDeleteSettings settings) {
  static constexpr std::string_view Id = WindowsId::FastGiantDeletePopup;
  const LevelDifficulty offeredDifficulty = settings.Difficulty;
  const auto reportAction = [onClick = std::move(settings.OnClick),
                             offeredDifficulty](std::string_view action) {
    ui::Run(onClick);
    ScreensAnalytics::SendScreenAction(Id, action, FindReason(offeredDifficulty));
  };
  const auto createCloseAction = [&windows, reportAction](std::string_view action) {
    return [&windows, reportAction, action] {
      reportAction(action);
      windows.Back();
    };
  };
  const auto startLevel = [&windows, reportAction, offeredDifficulty] {
    reportAction("try");
    StartLevelFromPopup(Id, WindowsId::MainMenuWindow, offeredDifficulty);
    // The level is about to replace this screen, so stop accepting input.
    windows.GetTop()->Unsubscribe();
  };
  ScreensAnalytics::SendScreen(Id, "start", FindReason(offeredDifficulty));
  ui::SimplePopupData popup{.TitleKey = "fast_giant_removal_popup_title",
                            .DescriptionKey = "fast_giant_removal_popup_text",
                            .Picture = "popups/new_difficulties",
                            .ScreenId = std::string(Id),
                            .Button1Data = {"fast_giant_removal_popup_button_ok", createCloseAction("ok")},
                            .BackButtonClick = createCloseAction("back")};
  if (offeredDifficulty != LevelDifficulty::Undefined) {
    popup.Button1Data = {"fast_giant_removal_popup_button_try_now", startLevel};
    popup.Button2Data = ui::VardPopupButtonData{"common_close", createCloseAction("close")};
  }
  ui::OpenSimplePopup(windows, std::move(popup));
}

}  // namespace menu
