// The page of the team race's screen that shows all teams as rockets. The higher a team's score, the higher
// its rocket.
#pragma once

#include "features/team_race/rules/standings.h"
#include "features/team_race/screens/race_medal.h"
#include "features/team_race/screens/race_rocket.h"
#include "ui/device/device_specific.h"

namespace engine {
class Gradient;
}

namespace team_race {

// Draws a dotted line from the lower to the upper edge of its node. The node must not have other children.
class TeamRaceEventDottedLine final : public ui::DeviceSpecificComponent {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: dot (a template), count
  void ShowDottedLine(int dotsCount);

 private:
  void OnAwake() override { ShowDottedLine(_count.Value()); }
  void OnOrientationChanged(ui::VardScreenOrientation) override { OnAwake(); }

  engine::Template _dot;
  ui::DeviceSpecificInt _count{17, 17, 33, 20};
};

class TeamRaceLane final : public engine::Component {
 public:
  // Fields: flyer, rocket, marker, band, pill, pointer, score, medal.
  void Describe(engine::Fields& fields) override;
  void Show(const TeamRaceEvent& event, const RankedTeam& team, float height);  // `height` is between 0 and 1

 private:
  base::Ref<engine::Node> _rocketWithScore;
  base::Ref<TeamRaceRocket> _rocket;
  base::Ref<engine::Node> _playerTeamMarker;
  base::Ref<engine::Node> _playerTeamHighlight;
  base::Ref<engine::Gradient> _scoreBackground;
  base::Ref<engine::Image> _scorePointer;
  base::Ref<engine::Text> _score;
  base::Ref<TeamRaceMedal> _medal;
};

// The parent of all lanes. Lanes without a team are hidden.
class TeamRaceEventScreenField final : public engine::Component {
 public:
  void Initialize(const TeamRaceEvent& event);
};

}  // namespace team_race
