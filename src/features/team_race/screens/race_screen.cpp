/*
 * Runs the race's screen from opening to closing. ShowEvent() fills the tabs, pager, field,
 * leaderboard and timer from the event that Open() stored, and HideEvent() ends the routines,
 * listeners and timer again. Button clicks have their own pair, SubscribeToButtons() and
 * OnUnsubscribe(). Tab clicks and swipes of the pager meet in ShowTab(), and the selected tab
 * decides which screen type the analytics get.
 */
#include "features/team_race/screens/race_screen.h"

#include "engine/controls/snap_pager.h"
#include "features/events/screens/event_bound.h"
#include "features/team_race/race_analytics.h"
#include "features/team_race/race_event.h"
#include "ui/controls/segmented_controls.h"
#include "ui/sound/playback_controller.h"

namespace team_race {

using events::CommonFlags;

namespace {
constexpr int TeamsTab = 0;
constexpr int MyTeamTab = 1;
constexpr float AutoTutorialDelay = 0.5f;
}  // namespace

void TeamRaceEventScreenController::Describe(engine::Fields& fields) {
  EventScreen::Describe(fields);
  fields("back", _back);
  fields("info", _info);
  fields("play", _play);
  fields("tabs", _tabs);
  fields("pager", _pager);
  fields("field", _field);
  fields("leaderboard", _leaderboard);
  fields("timer", _timer);
}

const events::EventInstance* TeamRaceEventScreenController::FindEvent() const {
  return _data.Event.get();
}

void TeamRaceEventScreenController::ShowEvent() {
  TeamRaceEvent& event = Event();
  // Must come before OnScreenShow() below, because GetScreenType() reads the selection that the
  // tabs get here.
  FillScreen();
  event.SetOpenState(true);  // the event closes this screen when it is retired
  event.Onboarding().OpenEventScreen();
  _shownSubscriptions.Listen(event.ShowPopupRequest, [&event] {
    const bool isPopupShown = event.ShowFinishPopup(events::FinishPopupLocation::EventScreen, {});
    if (!isPopupShown) event.Framework().Ui().OpenStartScreen();
  });
  if (!event.CommonData().HasFlag(CommonFlags::TutorialShown)) Start(ShowFirstTutorial());
  event.SetFlag(events::EventFlags::ScreenShown);
  analytics::OnScreenShow(event, GetScreenType(), _data.Placement);
}

void TeamRaceEventScreenController::FillScreen() {
  TeamRaceEvent& event = Event();
  events::BindToEvent(node(), event);
  // The selection comes from the pager, so that tab and page agree from the start. Clicks are left
  // to SubscribeToButtons().
  _tabs->Init({.Segments = {{event.Assets().OwnText("um_tr_teams"), {}},
                            {event.Assets().OwnText("um_tr_my_team"), {}}},
               .OnClick = [this](int index) { OnTabClick(index); },
               .Selection = _pager->Page(),
               .Subscribed = false});
  _field->Initialize(event);
  _leaderboard->OnInit(event);
  _timer->StartTimer(event);
  _shownSubscriptions.Listen(_pager->Swiped, [this](int page, int) { ShowTab(page); });
  _shownSubscriptions.Listen(_pager->PageChanged, [this](int page) {
    // The leaderboard's logic starts in ShowTab(), but it stops here, once the pager reports page
    // 0.
    const bool hasLeftLeaderboard = page == TeamsTab;
    if (hasLeftLeaderboard) _leaderboard->HideLogic();
  });
}

void TeamRaceEventScreenController::HideEvent() {
  // Also ends a ShowFirstTutorial() that is still waiting, so that no tutorial opens over whatever
  // comes after this screen.
  StopRoutines();
  _shownSubscriptions.Clear();
  _timer->StopTimer();
  Event().SetOpenState(false);
}

engine::Routine TeamRaceEventScreenController::ShowFirstTutorial() {
  co_await engine::Seconds(AutoTutorialDelay);
  // The result may have arrived during the delay.
  if (Event().HasResult()) co_return;
  // Set before the attempt and kept even if there is no tutorial to open. OnReady() holds its
  // alert back until this flag is set.
  Event().CommonData().SetFlag(CommonFlags::TutorialShown);
  if (!Event().Ui().OpenTutorial()) Start(ContinueInNextFrame());
}

void TeamRaceEventScreenController::SubscribeToButtons() {
  TeamRaceEvent& event = Event();
  _tabs->Subscribe();
  _clicks.Add(_back, [this] { OnBack(); });
  _clicks.Add(_info, [this, &event] {
    event.Ui().OpenTutorial();
    analytics::OnScreenAction(event, GetScreenType(), ScreenAction::info);
  });
  _clicks.Add(_play, [this, &event] {
    // Get the screen type first, because RequestStartLevel() may close this window.
    const char* screen = GetScreenType();
    event.Onboarding().ClickPlay();
    event.RequestStartLevel();
    analytics::OnScreenAction(event, screen, ScreenAction::play);
  });
}

void TeamRaceEventScreenController::OnUnsubscribe() {
  _clicks.Clear();
  _tabs->Unsubscribe();
}

// With a result there is nothing left to show here, so the screen is left at once. If the tutorial
// is still due, ShowNoInternetAlert stays true and a later call can show the alert; it is reset
// before the alert opens, so one Open() leads to one alert at most.
void TeamRaceEventScreenController::OnReady() {
  if (Event().HasResult()) return ReturnToPreviousScreen();
  if (!Event().CommonData().HasFlag(CommonFlags::TutorialShown) || !_data.ShowNoInternetAlert) return;
  _data.ShowNoInternetAlert = false;
  Event().Ui().ShowAlert(events::EventsAlertPopupType::NoInternet, _data.Placement);
}

void TeamRaceEventScreenController::OnBackButton() {
  ui::PlaySound(base::SoundType::Button);
  OnBack();
}

void TeamRaceEventScreenController::OnBack() {
  analytics::OnScreenAction(Event(), GetScreenType(), ScreenAction::back);
  ReturnToPreviousScreen();
}

void TeamRaceEventScreenController::OnTabClick(int index) {
  if (index == _tabs->Selected()) return;
  // Read before ShowTab() changes the selection. A click from the teams to tab 1 is recorded as
  // my_team on tr_screen_team, followed by a show of tr_screen_myteam.
  const char* previousScreen = GetScreenType();
  ShowTab(index);
  _pager->GoToPage(index);
  analytics::OnScreenAction(Event(), previousScreen,
                            index == MyTeamTab ? ScreenAction::my_team : ScreenAction::teams);
  analytics::OnScreenShow(Event(), GetScreenType(), events::OpenPlacement::ge_screen);
}

// Does nothing for the selected tab, so a Swiped signal for a page that OnTabClick() has already
// selected causes no second sound or ShowLogic().
void TeamRaceEventScreenController::ShowTab(int index) {
  if (index == _tabs->Selected()) return;
  ui::PlaySound(base::SoundType::Button);
  _tabs->SelectControl(index);
  if (index == MyTeamTab) _leaderboard->ShowLogic();
}

void TeamRaceEventScreenController::ReturnToPreviousScreen() const {
  const events::EventsUi& eventsUi = Event().Framework().Ui();
  if (_data.Placement == events::OpenPlacement::g_event_winscreen)
    eventsUi.ReturnToWinScreen();
  else
    eventsUi.OpenStartScreen();
}

const char* TeamRaceEventScreenController::GetScreenType() const {
  return _tabs->Selected() == MyTeamTab ? ScreenType::tr_screen_myteam : ScreenType::tr_screen_team;
}

}  // namespace team_race
