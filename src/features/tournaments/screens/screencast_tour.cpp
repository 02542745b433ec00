#include "features/tournaments/screens/screencast_tour.h"

#include <stdexcept>

#include "features/tournaments/event_controller.h"
#include "features/tournaments/screens/finish_popups.h"
#include "features/tournaments/screens/paged_popups.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

namespace {

enum class SlideAfterTutorial { Tournament, CalibrationFinished, NextTime, Count };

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

  const auto& tutorialPages = eventController.ResourcesLoader.CurrentBundleData()->TutorialPages.Pages;
  const int tutorialPageCount = static_cast<int>(tutorialPages.size());
  const int slideCount = tutorialPageCount + static_cast<int>(SlideAfterTutorial::Count);
  const int slide = _nextSlide;
  _nextSlide = (slide + 1) % slideCount;
  if (slide < tutorialPageCount) return ShowTutorialPage(*windows, slide);

  ClosePreviousSlide(*windows);
  switch (static_cast<SlideAfterTutorial>(slide - tutorialPageCount)) {
    case SlideAfterTutorial::Tournament: {
      constexpr bool requestsUpdate = false;
      uiController.OpenCurrentTournamentInfoScreen(/*onOpening*/ {}, /*placement*/ {}, requestsUpdate);
      return;
    }
    case SlideAfterTutorial::CalibrationFinished:
      return OpenPopup<TournamentsCalibrationFinishedPopUpVc>(*windows);
    default:
      return OpenPopup<TournamentsNextTimePopUpVc>(*windows);
  }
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

template <class Popup>
void ScreencastTour::OpenPopup(ui::WindowsManager& windows) {
  windows.Open<Popup>(_controller.UiController().MakePopUpSettings(_controller.CurrentTournament()),
                      ui::AsPopup);
}

}  // namespace tournaments
