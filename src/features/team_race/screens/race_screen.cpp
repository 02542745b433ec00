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

void TeamRaceEventScreenController::ShowLogic(ui::Action onComplete) {
  // There is no data if the window manager has recreated this screen after closing a window above it.
  if (!_data.Event) return EventScreen::ShowLogic(std::move(onComplete));
  TeamRaceEvent& event = *_data.Event;
  EventScreen::ShowLogic({});
  FillScreen(event);
  event.SetOpenState(true);  // the event closes this screen when it is retired
  event.Onboarding().OpenEventScreen();
  ShowResultWhenRaceEnds(event);
  if (!event.CommonData().HasFlag(CommonFlags::TutorialShown)) Start(ShowFirstTutorial());
  if (!event.HasFlag(events::EventFlags::ScreenShown)) event.SetFlag(events::EventFlags::ScreenShown);
  analytics::OnScreenShow(event, GetScreenType(), _data.Placement);
  ui::Run(onComplete);
}

void TeamRaceEventScreenController::ShowResultWhenRaceEnds(TeamRaceEvent& event) {
  _shownSubscriptions.Listen(event.ShowPopupRequest, [&event] {
    const bool isPopupShown = event.ShowFinishPopup(events::FinishPopupLocation::EventScreen, {});
    if (!isPopupShown) event.Framework().Ui().OpenStartScreen();
  });
}

void TeamRaceEventScreenController::FillScreen(TeamRaceEvent& event) {
  events::BindToEvent(node(), event);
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
    const bool hasLeftLeaderboard = page == TeamsTab;
    if (hasLeftLeaderboard) _leaderboard->HideLogic();
  });
}

void TeamRaceEventScreenController::HideLogic(ui::Action onComplete) {
  StopScreen();
  EventScreen::HideLogic(std::move(onComplete));
}

void TeamRaceEventScreenController::OnUnload() {
  StopScreen();
  EventScreen::OnUnload();
}

void TeamRaceEventScreenController::StopScreen() {
  StopRoutines();
  _shownSubscriptions.Clear();
  if (_timer) _timer->StopTimer();
  if (_data.Event) _data.Event->SetOpenState(false);
}

engine::Routine TeamRaceEventScreenController::ShowFirstTutorial() {
  co_await engine::Seconds(AutoTutorialDelay);
  if (_data.Event->HasResult()) co_return;
  _data.Event->CommonData().SetFlag(CommonFlags::TutorialShown);
  if (!_data.Event->Ui().OpenTutorial()) Start(LeaveIfEndedOrWarnIfOffline());
}

void TeamRaceEventScreenController::OnSubscribe() {
  Start(LeaveIfEndedOrWarnIfOffline());
  if (!_data.Event) return;
  TeamRaceEvent& event = *_data.Event;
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

engine::Routine TeamRaceEventScreenController::LeaveIfEndedOrWarnIfOffline() {
  co_await engine::NextFrame();
  if (!IsSubscribed()) co_return;
  if (!_data.Event) {
    Manager().Back();
  } else if (_data.Event->HasResult()) {
    ReturnToPreviousScreen();
  } else if (_data.Event->CommonData().HasFlag(CommonFlags::TutorialShown) && _data.ShowNoInternetAlert) {
    _data.ShowNoInternetAlert = false;
    _data.Event->Ui().ShowAlert(events::EventsAlertPopupType::NoInternet, _data.Placement);
  }
}

bool TeamRaceEventScreenController::OnBackKey() {
  if (!_data.Event) return true;
  ui::PlaySound(base::SoundType::Button);
  OnBack();
  return true;
}

void TeamRaceEventScreenController::OnBack() {
  analytics::OnScreenAction(*_data.Event, GetScreenType(), ScreenAction::back);
  ReturnToPreviousScreen();
}

void TeamRaceEventScreenController::OnTabClick(int index) {
  if (index == _tabs->Selected()) return;
  const char* previousScreen = GetScreenType();
  ShowTab(index);
  _pager->GoToPage(index);
  analytics::OnScreenAction(*_data.Event, previousScreen,
                            index == MyTeamTab ? ScreenAction::my_team : ScreenAction::teams);
  analytics::OnScreenShow(*_data.Event, GetScreenType(), events::OpenPlacement::ge_screen);
}

void TeamRaceEventScreenController::ShowTab(int index) {
  if (index == _tabs->Selected()) return;
  ui::PlaySound(base::SoundType::Button);
  _tabs->SelectControl(index);
  if (index == MyTeamTab) _leaderboard->ShowLogic();
}

void TeamRaceEventScreenController::ReturnToPreviousScreen() const {
  const events::EventsUi& eventsUi = _data.Event->Framework().Ui();
  if (_data.Placement == events::OpenPlacement::g_event_winscreen)
    eventsUi.ReturnToWinScreen();
  else
    eventsUi.OpenStartScreen();
}

const char* TeamRaceEventScreenController::GetScreenType() const {
  return _tabs->Selected() == MyTeamTab ? ScreenType::tr_screen_myteam : ScreenType::tr_screen_team;
}

}  // namespace team_race
