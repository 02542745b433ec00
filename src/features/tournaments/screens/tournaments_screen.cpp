/*
 * Runs the shared life of a tournament window: it shows the content, follows changes of the
 * tournament and the theme, and cleans up on hiding. Listeners for these changes live in
 * `_whileShown` from ShowLogic() to HideLogic(), while button listeners live in `_clicks` between
 * subscribing and unsubscribing. Derived classes supply the content and the name of the screen for
 * analytics. Hiding also tells the UI controller that another tournament window may open.
 */
#include "features/tournaments/screens/tournaments_screen.h"

#include "core/scene/frames.h"
#include "features/tournaments/screens/ui_controller.h"
#include "ui/themes/theme_manager.h"
#include "ui/transitions/vard_transition.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

ui::WindowTransition TournamentsScreen::DefaultTransition() {
  return std::make_shared<ui::VardTransitionWithFading>(ui::VardTransitionType::Forward,
                                                        ui::VardTransitionDirection::FromRightToLeft);
}

void TournamentsScreen::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("back", _backButton);
  fields("info", _infoButton);
  fields.Optional("play", _playButton);
}

void TournamentsScreen::OnInit() {
  _controller = TournamentsController::Instance();
}

void TournamentsScreen::ShowLogic(ui::Action onComplete) {
  // A negative order from the settings is raised to 0.
  node().SetOrder(std::max(_controller->Settings().ScreenSortingOrder, 0));
  // The base class gets an empty action, because `onComplete` must wait until the content has been
  // set up below.
  AbstractWindowViewController::ShowLogic({});
  if (IsSettingsValid()) {
    // From now on the tournament opens without a connection, since TryShowOfflineAlert() checks
    // this flag.
    Tournament().Data.Set(&TournamentsEventProgress::VisitedTournamentScreen, true);
    ShowContent();
    _whileShown.Listen(_controller->TournamentUpdated, [this] {
      // The signal is also raised when the tournament is gone, so the current one is checked
      // before the content is refreshed.
      if (_controller->CurrentTournament())
        OnTournamentUpdated();
      else
        OnTournamentRemoved();
    });
    _whileShown.Listen(ui::ThemeManager::Instance()->OnThemeChanged, [this] { OnThemeChanged(); });
  }
  ui::Run(onComplete);
}

void TournamentsScreen::HideLogic(ui::Action onComplete) {
  // Must come before `_settings` is emptied: a late update would otherwise reach Tournament(),
  // which dereferences a null pointer by then.
  _whileShown.Clear();
  AbstractWindowViewController::HideLogic({});
  _settings = {};
  // Clears the flag that makes OpenScreen() refuse a second tournament window, and releases the
  // orientation lock.
  if (_controller) _controller->UiController().CloseTournamentsScreen();
  ui::Run(onComplete);
}

// Closes this window, unless another window covers it. A covered window is closed when the tournament's pack
// is released.
void TournamentsScreen::OnTournamentRemoved() {
  ReportScreenAction(CloseAction::close);
  if (Manager().GetTop() == this) Manager().Back();
}

void TournamentsScreen::OnClick(const base::Ref<ui::VardButton>& button, ui::Action action) {
  // A window without a play button passes null here and simply gets no listener.
  if (button)
    _clicks.Listen(button->Clicked, [this, action = std::move(action)] {
      _controller->RequestClickSound();
      action();
    });
}

void TournamentsScreen::OnSubscribe() {
  OnClick(_backButton, [this] { OnBackButtonLogic(); });
  OnClick(_infoButton, [this] {
    ReportScreenAction(CloseAction::info);
    _controller->UiController().ShowTutorialPopUp();
  });
  OnClick(_playButton, [this] {
    ReportScreenAction(CloseAction::play);
    _controller->Data().AppStateSender.PlayLevelRequested(_playButton->node());
  });
  // ShowTutorialPopUp() stores that the tutorial was shown, so it opens by itself only until then.
  // The info button opens it regardless.
  if (!ShouldOpenTutorial() || _controller->UiController().IsTutorialPopUpShown()) return;
  const auto showTutorial = [this] {
    // The window may have been hidden during the delay, and the tutorial must not appear without
    // it.
    if (IsSubscribed()) _controller->UiController().ShowTutorialPopUp();
  };
  constexpr int AtEndOfFrame = 1;
  core::DelayFrames(showTutorial, AtEndOfFrame, this);
}

bool TournamentsScreen::OnBackKey() {
  _controller->RequestClickSound();
  OnBackButtonLogic();
  return true;
}

void TournamentsScreen::OnBackButtonLogic() {
  ReportScreenAction(CloseAction::back);
  // The transition mirrors DefaultTransition(): the window came in from right to left and leaves
  // from left to right.
  Manager().Back(std::make_shared<ui::VardTransitionWithFading>(
      ui::VardTransitionType::Back, ui::VardTransitionDirection::FromLeftToRight));
}

void TournamentsScreen::ReportScreenAction(CloseAction action) const {
  if (IsSettingsValid())
    TournamentsAnalytics::TournamentScreenAction(Tournament().Name(), AnalyticsScreen(), action);
}

}  // namespace tournaments
