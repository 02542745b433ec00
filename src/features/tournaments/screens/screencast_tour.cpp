#include "features/tournaments/screens/screencast_tour.h"

#include <stdexcept>

#include "features/tournaments/event_controller.h"
#include "features/tournaments/screens/finish_popups.h"
#include "features/tournaments/screens/paged_popups.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

namespace {

constexpr int OtherWindowCount = 3;  // windows that are shown after the tutorial

void ClosePreviousSlide(ui::WindowsManager& windows) {
  if (windows.TopScreenId().starts_with("tournaments_")) windows.Back();
}

}  // namespace

void ScreencastTour::ShowNextSlide() {
  const TournamentsEventController& eventController = _controller.EventController();
  TournamentsUiController& uiController = _controller.UiController();
  ui::WindowsManager* windows = uiController.WindowsManager();
  const bool canShowTournament =
      windows && uiController.CanShowUi() && eventController.HasActiveAndVisibleTournament();
  if (!canShowTournament) throw std::runtime_error("There is no tournament to record.");

  const TournamentsBundleData& bundle = *eventController.ResourcesLoader.CurrentBundleData();
  const int tutorialPageCount = static_cast<int>(bundle.TutorialPages.Pages.size());
  const int slide = _nextSlide;
  _nextSlide = (slide + 1) % (tutorialPageCount + OtherWindowCount);
  if (slide < tutorialPageCount)
    ShowTutorialPage(*windows, slide);
  else
    ShowOtherWindow(*windows, slide - tutorialPageCount);
}

void ScreencastTour::ShowTutorialPage(ui::WindowsManager& windows, int page) {
  const auto findOpenTutorial = [&] { return dynamic_cast<TournamentsTutorialPopUpVc*>(windows.GetTop()); };
  const bool isTutorialAlreadyOpen = page != 0 && findOpenTutorial();
  if (!isTutorialAlreadyOpen) {
    ClosePreviousSlide(windows);
    _controller.UiController().ShowTutorialPopUp();
  }
  if (auto* tutorial = findOpenTutorial()) tutorial->Snap(page);
}

void ScreencastTour::ShowOtherWindow(ui::WindowsManager& windows, int index) {
  ClosePreviousSlide(windows);
  TournamentsUiController& uiController = _controller.UiController();
  const TournamentUISettings settings = uiController.MakePopUpSettings(_controller.CurrentTournament());
  if (index == 0)
    uiController.OpenCurrentTournamentInfoScreen({}, {}, TournamentsUiController::Update::NotNeeded);
  if (index == 1) windows.Open<TournamentsCalibrationFinishedPopUpVc>(settings, ui::AsPopup);
  if (index == 2) windows.Open<TournamentsNextTimePopUpVc>(settings, ui::AsPopup);
}

}  // namespace tournaments
