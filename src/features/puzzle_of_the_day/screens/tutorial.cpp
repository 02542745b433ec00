#include "features/puzzle_of_the_day/screens/tutorial.h"

#include "features/puzzle_of_the_day/rules/analytics.h"
#include "ui/windows/windows_manager.h"

namespace puzzle_of_the_day {

void SudokuOfTheDayTutorialController::ShowTutorial(ui::WindowsManager& windows, const std::string& placement,
                                                    ui::Action onClose, ui::StatusBarStyle statusBar) {
  SetTutorialFlag();
  SudokuOfTheDayAnalytics::SendTutorialDisplay(placement);
  SudokuOfTheDayTutorialSettings settings;
  settings.StatusBarStyle = statusBar;
  settings.OnClose = [onClose = std::move(onClose)] {
    SudokuOfTheDayAnalytics::SendTutorialFinish();
    ui::Run(onClose);
  };
  constexpr bool isPopup = true;
  windows.Open<SudokuOfTheDayTutorialPopupVc>(std::move(settings), isPopup);
}

void SudokuOfTheDayTutorialController::SetTutorialFlag() {
  if (_serialization.Data().TutorialCompleted) return;
  _serialization.Data().TutorialCompleted = true;
  _serialization.SaveData();
}

// --- the popup

void SudokuOfTheDayTutorialPopupVc::Describe(engine::Fields& fields) {
  SlidedPopUpVc::Describe(fields);
  fields("page", _pageTemplates);
}

void SudokuOfTheDayTutorialPopupVc::Open(SudokuOfTheDayTutorialSettings settings) {
  for (const engine::Template& page : _pageTemplates) settings.Pages.Pages.push_back({page});
  SlidedPopUpVc::Open(std::move(settings));
}

ui::StatusBarStyle SudokuOfTheDayTutorialPopupVc::GetStatusBarStyle() const {
  return IsSettingsValid() ? Settings().StatusBarStyle : ui::StatusBarStyle::Default;
}

void SudokuOfTheDayTutorialPopupVc::AfterHide() {
  // AfterHide() is also called when another popup covers this one, but IsShown() is still true then.
  const bool isClosing = !IsShown() && IsSettingsValid();
  const ui::Action onClose = isClosing ? Settings().OnClose : nullptr;
  SlidedPopUpVc::AfterHide();
  ui::Run(onClose);
}

}  // namespace puzzle_of_the_day
