#include "game/window/popups/wrong_solution_popup.h"

#include "base/terms/settings.h"
#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "ui/popups/simple_popup.h"

namespace game {

void OpenWrongSolutionPopup(ui::WindowsManager& windows, ui::Action onPopupClosed) {
  const auto close = [&windows, onPopupClosed = std::move(onPopupClosed)] {
    ui::Run(onPopupClosed);
    windows.Back();
  };
  const auto showMistakes = [close] {
    core::ProjectContext::Get<base::ISettings>().SetValue(base::SettingsItemType::AutoCheckMistakes, true);
    close();
  };
  ui::OpenSimplePopup(windows, {.TitleKey = "wrong_solution_title",
                                .DescriptionKey = "wrong_solution_text",
                                .Picture = "popups/wrong_solution",
                                .ScreenId = std::string(base::WindowsId::WrongSolutionWindow),
                                .Button1Data = {"wrong_solution_show", showMistakes},
                                .Button2Data = ui::VardPopupButtonData{"wrong_solution_cancel", close},
                                .BackButtonClick = close});
}

}  // namespace game
