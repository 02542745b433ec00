/*
 * Runs the menu banner of a team race. While the banner is shown, changes of the event's state and
 * new backend data redraw the view from the event's current response. Show sets up these
 * subscriptions and the timer, and Hide takes them down again. A click opens the event's screen
 * during the race, or requests the result once the race is finished.
 */
#include "features/team_race/screens/race_banner.h"

#include "engine/text/text.h"
#include "features/team_race/race_analytics.h"
#include "features/team_race/rules/standings.h"
#include "ui/controls/vard_button.h"

namespace team_race {

void TeamRaceEventBanner::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("play", _play);
  fields("completed", _completed);
  fields("rocket", _rocket);
  fields("medal", _medal);
  fields("score", _score);
  fields("timer", _timer);
  fields("rocketWithMedalOffset", _rocketWithMedalOffset);
  fields("bannerType", _bannerType);
}

void TeamRaceEventBanner::Show(events::Action onDone) {
  TeamRaceEvent& event = Event();
  // Clearing first keeps a repeated Show from handling each signal twice.
  _shownSubscriptions.Clear();
  _shownSubscriptions.Listen(event.EventStateChanged, [this] { UpdateView(); });
  _shownSubscriptions.Listen(event.Backend().DataReceived, [this] { UpdateView(); });
  _timer->StartTimer(event);
  // The subscriptions only report later changes, so the current state has to be drawn once here.
  UpdateView();
  const bool isFirstShow = !event.HasFlag(events::EventFlags::BannerShown);
  Holder()->DoAnimationShow(isFirstShow, std::move(onDone));
  event.OnBannerShown(_bannerType, analytics::GetTimezoneAdditional());
}

void TeamRaceEventBanner::Hide(events::Action onDone) {
  _shownSubscriptions.Clear();
  _timer->StopTimer();
  Event().OnBannerHide();
  EventBanner::Hide(std::move(onDone));
}

void TeamRaceEventBanner::OnSubscribe() {
  _clicks.Add(_button, [this] { OnClick(); });
}

// If the player's team is missing, PlayerTeam returns default values. Place 0 then hides the
// medal, and the colour index -2 makes the rocket fall back to the first picture.
void TeamRaceEventBanner::UpdateView() {
  const TeamRaceEvent& event = Event();
  const RankedTeam playerTeam = PlayerTeam(event.Response());
  _rocket->Show(event.Packs().BannerLooks, playerTeam.Color());
  _medal->Show(event, event.Packs().BannerLooks, playerTeam.Place, playerTeam.Score);
  // This has to follow the medal's Show, which decides whether the medal is active.
  _rocket->node().SetX(_medal->node().IsSelfActive() ? _rocketWithMedalOffset : 0);
  _score->SetText(event.GetFormattedScore(playerTeam.Score));
  _play->SetActive(!event.IsFinished());
  _completed->SetActive(event.IsFinished());
}

void TeamRaceEventBanner::OnClick() {
  TeamRaceEvent& event = Event();
  if (event.IsRetired()) return;
  event.Onboarding().BannerClick();
  if (event.IsFinished()) return event.Ui().RequestResult();
  event.OpenEventScreen(BannerPlacement);
  analytics::OnScreenAction(event, ScreenType::tr_banner, ScreenAction::banner);
}

}  // namespace team_race
