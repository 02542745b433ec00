#include "features/team_race/screens/race_widget.h"

#include "engine/text/text.h"
#include "features/team_race/race_analytics.h"
#include "features/team_race/race_event.h"
#include "ui/controls/vard_button.h"

namespace team_race {

void TeamRaceWinScreenWidgetItem::Describe(engine::Fields& fields) {
  fields("rocket", _rocket);
  fields("medal", _medal);
  fields("score", _score);
  fields("own", _playerTeamBackground);
  fields("other", _otherTeamBackground);
}

void TeamRaceWinScreenWidgetItem::Show(const TeamRaceEvent& event, const RankedTeam& team) {
  _rocket->Show(event.Packs().WidgetLooks, team.Color());
  _medal->Show(event, event.Packs().WidgetLooks, team.Place, team.Score);
  _playerTeamBackground->SetActive(team.IsPlayerTeam);
  _otherTeamBackground->SetActive(!team.IsPlayerTeam);
  _score->SetText(event.GetFormattedScore(team.Score));
  _score->SetColour(event.Assets().Colour(team.IsPlayerTeam ? "WidgetPlayerItemText" : "WidgetItemText"));
}

void TeamRaceWinScreenWidget::Describe(engine::Fields& fields) {
  fields("group", _group);
  fields("card", _card);
  fields("button", _button);
  fields("retry", _retryButton);
  fields("timer", _timer);
  fields("teams", _content);
  fields("loading", _contentLoading);
  fields("offline", _contentNoInternet);
}

bool TeamRaceWinScreenWidget::GetWidgetStateOnShow() const {
  return std::ssize(EventAs<TeamRaceEvent>().Response().Teams) == TeamsCount;
}

void TeamRaceWinScreenWidget::Subscribe() {
  _clicks.Clear();
  _clicks.Add(_button, [this] { OnClick(); });
  _clicks.Add(_retryButton, [this] { OnRetryClick(); });
}

void TeamRaceWinScreenWidget::Show() {
  node().SetActive(true);
  UpdateView();
  if (!node().IsSelfActive()) return;
  _timer->StartTimer(EventAs<TeamRaceEvent>());
  OnShow.Invoke();
}

void TeamRaceWinScreenWidget::Hide() {
  _loadingSubscriptions.Clear();
  _timer->StopTimer();
  node().SetActive(false);
  OnHide.Invoke();
}

void TeamRaceWinScreenWidget::UpdateView() {
  _loadingSubscriptions.Clear();
  auto& event = EventAs<TeamRaceEvent>();
  const bool canShow = !event.IsRetired() && GetWidgetStateOnShow();
  if (!canShow) return Hide();

  TeamRaceEventBackend& backend = event.Backend();
  const bool isLoading = backend.RequestInProgress();
  const bool hasTeams = !isLoading && backend.IsLastRequestWasSuccessful();
  if (isLoading) UpdateViewAfterLoading();
  _contentLoading->SetActive(isLoading);
  _content->SetActive(hasTeams);
  _contentNoInternet->SetActive(!isLoading && !hasTeams);
  _button->SetInteractable(hasTeams);

  ShowTeams();

  const char* screenWithoutTeams =
      isLoading ? ScreenType::tr_widget_loading : ScreenType::tr_widget_no_connection;
  analytics::OnScreenShow(event, hasTeams ? ScreenType::tr_widget : screenWithoutTeams,
                          ScreenType::tr_widget);
}

void TeamRaceWinScreenWidget::UpdateViewAfterLoading() {
  auto& event = EventAs<TeamRaceEvent>();
  TeamRaceEventBackend& backend = event.Backend();
  _loadingSubscriptions.Listen(backend.DataReceived, [this] { UpdateView(); });
  _loadingSubscriptions.Listen(backend.DataReceiveFailed, [this](events::ExceptionReason) { UpdateView(); });
  _loadingSubscriptions.Listen(event.EventTerminated, [this] { Hide(); });
}

void TeamRaceWinScreenWidget::ShowTeams() {
  const auto& event = EventAs<TeamRaceEvent>();
  const std::vector<RankedTeam> teams = RankTeams(event.Response());
  auto lastTeamFirst = teams.rbegin();
  for (auto* item : _content->GetAllInChildren<TeamRaceWinScreenWidgetItem>())
    if (lastTeamFirst != teams.rend()) item->Show(event, *lastTeamFirst++);
}

void TeamRaceWinScreenWidget::OnClick() {
  auto& event = EventAs<TeamRaceEvent>();
  if (event.IsFinished() || event.IsRetired()) return;
  event.Onboarding().WidgetClick();
  event.OpenEventScreen(events::OpenPlacement::g_event_winscreen);
  analytics::OnScreenAction(event, ScreenType::tr_widget, ScreenAction::winscreen);
}

void TeamRaceWinScreenWidget::OnRetryClick() {
  auto& event = EventAs<TeamRaceEvent>();
  event.Backend().RequestData();
  UpdateView();
  analytics::OnScreenAction(event, ScreenType::tr_widget, ScreenAction::retry);
}

}  // namespace team_race
