// The team race's banner in the menu. It shows the rocket, the place and the score of the player's team.
#pragma once

#include "features/events/screens/event_banner.h"
#include "features/team_race/race_event.h"
#include "features/team_race/screens/race_medal.h"
#include "features/team_race/screens/race_rocket.h"
#include "features/team_race/screens/race_timer.h"
#include "ui/controls/clicks.h"

namespace team_race {

class TeamRaceEventBanner final : public events::EventBanner<TeamRaceEvent> {
 public:
  // Fields: button, play, completed, rocket, medal, score, timer, rocketWithMedalOffset, bannerType.
  void Describe(engine::Fields& fields) override;
  void Show(events::Action onDone) override;
  void Hide(events::Action onDone) override;

 private:
  void OnSubscribe() override;
  void OnUnsubscribe() override { _clicks.Clear(); }
  void UpdateView();
  void OnClick();

  base::Ref<ui::VardButton> _button;
  base::Ref<engine::Node> _play;
  base::Ref<engine::Node> _completed;
  base::Ref<TeamRaceRocket> _rocket;
  base::Ref<TeamRaceMedal> _medal;
  base::Ref<engine::Text> _score;
  base::Ref<TeamRaceUiTimer> _timer;
  float _rocketWithMedalOffset = 4;
  std::string _bannerType;
  ui::Clicks _clicks;
  base::Scope _shownSubscriptions;
};

}  // namespace team_race
