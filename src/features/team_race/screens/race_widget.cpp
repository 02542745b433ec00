/*
 * Shows the race's standings on the win screen, or a loading or offline view in their place.
 * Show() and UpdateView() first ask CanShow() and then let FindContent() pick the view from the
 * state of the backend's request. While loading, the widget listens for the end of the request,
 * which leads back to UpdateView(). ShowContent() is the one place that switches views, and Hide()
 * undoes what Show() started.
 */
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

// Needs exactly TeamsCount teams; with an empty or partial response the widget stays hidden.
bool TeamRaceWinScreenWidget::GetWidgetStateOnShow() const {
  return std::ssize(EventAs<TeamRaceEvent>().Response().Teams) == TeamsCount;
}

void TeamRaceWinScreenWidget::Subscribe() {
  // Makes repeated calls harmless: each button keeps a single handler.
  _clicks.Clear();
  _clicks.Add(_button, [this] { OnClick(); });
  _clicks.Add(_retryButton, [this] { OnRetryClick(); });
}

void TeamRaceWinScreenWidget::Show() {
  node().SetActive(true);
  // If there is nothing to show, Hide() switches the node off again, and OnHide is invoked instead
  // of OnShow.
  if (!CanShow()) return Hide();
  ShowContent(FindContent());
  _timer->StartTimer(EventAs<TeamRaceEvent>());
  OnShow.Invoke();
}

void TeamRaceWinScreenWidget::Hide() {
  _loadingSubscriptions.Clear();
  _timer->StopTimer();
  node().SetActive(false);
  OnHide.Invoke();
}

bool TeamRaceWinScreenWidget::CanShow() const {
  return !EventAs<TeamRaceEvent>().IsRetired() && GetWidgetStateOnShow();
}

TeamRaceWinScreenWidget::Content TeamRaceWinScreenWidget::FindContent() const {
  const TeamRaceEventBackend& backend = EventAs<TeamRaceEvent>().Backend();
  // A running request comes first, because the success flag describes the last request and not
  // this one.
  if (backend.RequestInProgress()) return Content::Loading;
  return backend.IsLastRequestWasSuccessful() ? Content::Teams : Content::Offline;
}

void TeamRaceWinScreenWidget::UpdateView() {
  if (CanShow())
    ShowContent(FindContent());
  else
    Hide();
}

void TeamRaceWinScreenWidget::ShowContent(Content content) {
  // Indexed by Content, so the order must match the enum: Teams, Loading, Offline.
  constexpr std::array ScreenTypes{ScreenType::tr_widget, ScreenType::tr_widget_loading,
                                   ScreenType::tr_widget_no_connection};
  // Drops the listeners of an earlier loading view; they are added again only if this view is
  // loading too. Otherwise each retry would add another set.
  _loadingSubscriptions.Clear();
  if (content == Content::Loading) UpdateViewAfterLoading();
  _content->SetActive(content == Content::Teams);
  _contentLoading->SetActive(content == Content::Loading);
  _contentNoInternet->SetActive(content == Content::Offline);
  _button->SetInteractable(content == Content::Teams);
  ShowTeams();
  analytics::OnScreenShow(EventAs<TeamRaceEvent>(), ScreenTypes.at(static_cast<std::size_t>(content)),
                          ScreenType::tr_widget);
}

void TeamRaceWinScreenWidget::UpdateViewAfterLoading() {
  auto& event = EventAs<TeamRaceEvent>();
  TeamRaceEventBackend& backend = event.Backend();
  _loadingSubscriptions.Listen(backend.DataReceived, [this] { UpdateView(); });
  _loadingSubscriptions.Listen(backend.DataReceiveFailed, [this](events::ExceptionReason) { UpdateView(); });
  _loadingSubscriptions.Listen(event.EventTerminated, [this] { Hide(); });
}

// Goes through the ranking from its end: with five teams, the first child item gets the last team
// and the fifth item the first. Items beyond the number of teams are left as they are.
void TeamRaceWinScreenWidget::ShowTeams() {
  const auto& event = EventAs<TeamRaceEvent>();
  const std::vector<RankedTeam> teams = RankTeams(event.Response());
  auto lastTeamFirst = teams.rbegin();
  for (auto* item : _content->GetAllInChildren<TeamRaceWinScreenWidgetItem>())
    if (lastTeamFirst != teams.rend()) item->Show(event, *lastTeamFirst++);
}

void TeamRaceWinScreenWidget::OnClick() {
  auto& event = EventAs<TeamRaceEvent>();
  // The widget may still be visible when the race ends, so a late click is ignored.
  if (event.IsFinished() || event.IsRetired()) return;
  event.Onboarding().WidgetClick();
  // This placement makes the event screen return to the win screen when the player leaves it.
  event.OpenEventScreen(events::OpenPlacement::g_event_winscreen);
  analytics::OnScreenAction(event, ScreenType::tr_widget, ScreenAction::winscreen);
}

void TeamRaceWinScreenWidget::OnRetryClick() {
  auto& event = EventAs<TeamRaceEvent>();
  event.Backend().RequestData();
  // Has to follow RequestData(), so that FindContent() sees the new request and the loading view
  // replaces the offline one.
  UpdateView();
  analytics::OnScreenAction(event, ScreenType::tr_widget, ScreenAction::retry);
}

}  // namespace team_race
