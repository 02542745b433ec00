// The teams' page: a lane for each rocket, which has climbed as far as its score is of the leader's.
#pragma once

#include "features/team_race/rules/standings.h"
#include "features/team_race/screens/race_pieces.h"
#include "ui/device/device_specific.h"

namespace engine {
class Gradient;
}

namespace team_race {

// Dots from the lower to the upper edge of its node, which has no other children.
class TeamRaceEventDottedLine final : public ui::DeviceSpecificComponent {
 public:
  void Describe(engine::Fields& fields) override;  // dot (a template), count
  void ShowDottedLine(int dotsCount);

 private:
  void OnAwake() override { ShowDottedLine(_count.Value()); }
  void OnOrientationChanged(ui::VardScreenOrientation) override { OnAwake(); }

  engine::Template _dot;
  ui::DeviceSpecificInt _count{17, 17, 33, 20};
};

class TeamRaceLane final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // flyer, rocket, marker, band, pill, pointer, score, medal
  void Show(const TeamRaceEvent& event, const RankedTeam& team, float height);  // 0 to 1

 private:
  base::Ref<engine::Node> _flyer;
  base::Ref<TeamRaceRocket> _rocket;
  base::Ref<engine::Node> _marker;
  base::Ref<engine::Node> _band;
  base::Ref<engine::Gradient> _pill;
  base::Ref<engine::Image> _pointer;
  base::Ref<engine::Text> _score;
  base::Ref<TeamRaceMedal> _medal;
};

// Above its lanes. Those without a team are hidden.
class TeamRaceEventScreenField final : public engine::Component {
 public:
  void Initialize(const TeamRaceEvent& event);
};

}  // namespace team_race
