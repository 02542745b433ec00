#include "features/tournaments/screens/screencast_tour.h"

#include <stdexcept>

#include "features/tournaments/event_controller.h"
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
                                                  ui::AsPopup);
}

// Queues the windows for a video about tournaments. Each call of ShowNextScreencastSlide() shows one slide.
void QueueScreencastSlides(const TournamentsBundleData& bundle) {
  constexpr int OneSlide = 1;
  const int tutorialSlides = static_cast<int>(bundle.TutorialPages.Pages.size());
  const auto showTutorial = [] { GetUiController().ShowTutorialPopUp(); };
  const auto openTournament = [] {
    const TournamentsUiController::OnOpening noCallback;
    const std::string noPlacement;
    constexpr bool requestsUpdate = false;
    GetUiController().OpenCurrentTournamentInfoScreen(noCallback, noPlacement, requestsUpdate);
  };
  ScreencastQueue::AddActionWithSlides(showTutorial, tutorialSlides);
  ScreencastQueue::AddActionWithSlides(openTournament, OneSlide);
  ScreencastQueue::AddActionWithSlides(OpenPopupForScreencast<TournamentsCalibrationFinishedPopUpVc>,
                                       OneSlide);
  ScreencastQueue::AddActionWithSlides(OpenPopupForScreencast<TournamentsNextTimePopUpVc>, OneSlide);
}

// Returns the next slide. After the last one, starts again from the beginning.
ScreencastQueue::Data TakeNextSlide(const TournamentsBundleData& bundle) {
  ScreencastQueue::Data nextSlide = ScreencastQueue::GetAction();
  const bool isQueueEmpty = !nextSlide.Action;
  if (!isQueueEmpty) return nextSlide;
  QueueScreencastSlides(bundle);
  return ScreencastQueue::GetAction();
}

void ClosePreviousSlide(ui::WindowsManager& windows) {
  if (windows.TopScreenId().starts_with("tournaments_")) windows.Back();
}

}  // namespace

void ShowNextScreencastSlide(TournamentsController& controller) {
  const TournamentsEventController& eventController = controller.EventController();
  ui::WindowsManager* windows = controller.UiController().WindowsManager();
  const bool canShowTournament =
      windows && controller.UiController().CanShowUi() && eventController.HasActiveAndVisibleTournament();
  if (!canShowTournament) throw std::runtime_error("There is no tournament to record.");

  const ScreencastQueue::Data nextSlide = TakeNextSlide(*eventController.ResourcesLoader.CurrentBundleData());
  const auto findOpenTutorial = [&] { return dynamic_cast<TournamentsTutorialPopUpVc*>(windows->GetTop()); };
  const bool isWindowAlreadyOpen = nextSlide.Slide != 0 && findOpenTutorial();
  if (!isWindowAlreadyOpen) {
    ClosePreviousSlide(*windows);
    nextSlide.Action();
  }
  if (auto* tutorial = findOpenTutorial()) tutorial->Snap(nextSlide.Slide);
}

}  // namespace tournaments
