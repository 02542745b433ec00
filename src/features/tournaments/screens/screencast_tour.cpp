/*
 * Steps through the tournament's windows, one per call. ShowNextSlide() first makes sure that a
 * tournament can be shown, then uses a wrapping counter to pick either a tutorial page or one of
 * the other windows. The previous tournament window is closed before another one opens, but
 * consecutive tutorial pages share one window, which is only moved to the next page.
 */
#include "features/tournaments/screens/screencast_tour.h"

#include <stdexcept>

#include "features/tournaments/event_controller.h"
#include "features/tournaments/screens/finish_popups.h"
#include "features/tournaments/screens/paged_popups.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

namespace {

void ClosePreviousSlide(ui::WindowsManager& windows) {
  // Goes back by one window at most, and leaves a top window with any other id open.
  if (windows.TopScreenId().starts_with("tournaments_")) windows.Back();
}

}  // namespace

void ScreencastTour::ShowNextSlide() {
  const TournamentsEventController& eventController = _controller.EventController();
  TournamentsUiController& uiController = _controller.UiController();
  ui::WindowsManager* windows = uiController.WindowsManager();
  const bool canShowTournament =
      windows && uiController.CanShowUi() && eventController.HasActiveAndVisibleTournament();
  // Thrown before the counter moves, so the next successful call still shows the slide that failed
  // here.
  if (!canShowTournament) throw std::runtime_error("There is no tournament to record.");

  const TournamentsBundleData& bundle = *eventController.ResourcesLoader.CurrentBundleData();
  const int tutorialPageCount = static_cast<int>(bundle.TutorialPages.Pages.size());
  const auto makeSettings = [&] { return uiController.MakePopUpSettings(_controller.CurrentTournament()); };
  const std::vector<std::function<void()>> openOtherWindow{
      [&] {
        uiController.OpenCurrentTournamentInfoScreen({}, {}, TournamentsUiController::Update::NotNeeded);
      },
      [&] { windows->Open<TournamentsCalibrationFinishedPopUpVc>(makeSettings(), ui::AsPopup); },
      [&] { windows->Open<TournamentsNextTimePopUpVc>(makeSettings(), ui::AsPopup); }};

  const int slide = _nextSlide;
  // With 4 tutorial pages and the 3 windows above, slides run from 0 to 6, and 6 is followed by 0.
  // Slide 5 is then entry 5 - 4 = 1, the calibration popup.
  _nextSlide = (slide + 1) % (tutorialPageCount + static_cast<int>(openOtherWindow.size()));
  if (slide < tutorialPageCount) return ShowTutorialPage(*windows, slide);
  ClosePreviousSlide(*windows);
  openOtherWindow.at(slide - tutorialPageCount)();
}

void ScreencastTour::ShowTutorialPage(ui::WindowsManager& windows, int page) {
  const auto findOpenTutorial = [&] { return dynamic_cast<TournamentsTutorialPopUpVc*>(windows.GetTop()); };
  // Page 0 opens the tutorial anew even if one is on top, so each round starts with a fresh
  // window.
  const bool isTutorialAlreadyOpen = page != 0 && findOpenTutorial();
  if (!isTutorialAlreadyOpen) {
    ClosePreviousSlide(windows);
    _controller.UiController().ShowTutorialPopUp();
  }
  // Searches again, because the window may have been opened just above. If the tutorial isn't on
  // top, the page is skipped.
  if (auto* tutorial = findOpenTutorial()) tutorial->Snap(page);
}

}  // namespace tournaments
