#include "features/tournaments/screens/screencast_tour.h"

#include <stdexcept>

#include "features/tournaments/event_controller.h"
#include "features/tournaments/screencast.h"
#include "features/tournaments/screens/finish_popups.h"
#include "features/tournaments/screens/paged_popups.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

namespace {

using ScreencastQueue = screencast::TournamentsScreenСastHelper;

// The queue is static and may outlive the game's objects, so its actions must not store references to them.
TournamentsUiController& GetUiController() {
  return TournamentsController::Instance()->UiController();
}

template <class Popup>
void OpenPopupForScreencast() {
  const SharedTournament tournament = TournamentsController::Instance()->CurrentTournament();
  GetUiController().WindowsManager()->Open<Popup>(GetUiController().MakePopUpSettings(tournament),
                                                  /*isPopup*/ true);
}

void QueueScreencastSlides(const TournamentsBundleData& bundle) {
  ScreencastQueue::AddActionWithSlides([] { GetUiController().ShowTutorialPopUp(); },
                                       static_cast<int>(bundle.TutorialPages.Pages.size()));
  ScreencastQueue::AddActionWithSlides(
      [] { GetUiController().OpenCurrentTournamentInfoScreen({}, "", /*sendRequest*/ false); }, 1);
  ScreencastQueue::AddActionWithSlides(OpenPopupForScreencast<TournamentsCalibrationFinishedPopUpVc>, 1);
  ScreencastQueue::AddActionWithSlides(OpenPopupForScreencast<TournamentsNextTimePopUpVc>, 1);
}

}  // namespace

void ShowNextScreencastSlide(TournamentsController& controller) {
  const TournamentsEventController& eventController = controller.EventController();
  ui::WindowsManager* windows = controller.UiController().WindowsManager();
  if (!windows || !controller.UiController().CanShowUi() || !eventController.HasActiveAndVisibleTournament())
    throw std::runtime_error("There is no tournament to record.");

  ScreencastQueue::Data nextSlide = ScreencastQueue::GetAction();
  if (!nextSlide.Action) {
    QueueScreencastSlides(*eventController.ResourcesLoader.CurrentBundleData());
    nextSlide = ScreencastQueue::GetAction();
  }
  const auto findTutorial = [&] { return dynamic_cast<TournamentsTutorialPopUpVc*>(windows->GetTop()); };
  if (nextSlide.Slide == 0 || !findTutorial()) {
    if (windows->GetTop() && windows->GetTop()->ScreenId().starts_with("tournaments_")) windows->Back();
    nextSlide.Action();
  }
  if (findTutorial()) findTutorial()->Snap(nextSlide.Slide);
}

}  // namespace tournaments
