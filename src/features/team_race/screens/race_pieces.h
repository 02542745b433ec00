// Components that the team race's banner, widget and screen share: a team's rocket, its medal and the
// remaining time.
#pragma once

#include <array>

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "features/team_race/screens/pack_data.h"

namespace engine {
class Image;
}

namespace team_race {

class TeamRaceEvent;

// Suffixes of the colour keys for medals.
inline constexpr std::array MedalNames{"Gold", "Silver", "Bronze"};

// Shows the picture at `index`, or the first one if `index` is invalid.
void ShowPictureAt(engine::Image& image, const std::vector<std::string>& pictures, int index);

// Moves only the right edge of the owner's node. If `snapsToUnits` is true, the edge moves in whole units.
engine::Tween MoveRightEdgeTo(engine::Component& owner, float offset, float seconds,
                              bool snapsToUnits = false);

class TeamRaceRocket final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: hull, window, leftWing, rightWing, fire, idles
  void OnCreate() override;
  void Show(const TeamRaceLooks& looks, int colour);

 private:
  base::Ref<engine::Image> _hull;
  base::Ref<engine::Image> _window;
  base::Ref<engine::Node> _leftWing;
  base::Ref<engine::Node> _rightWing;
  base::Ref<engine::Node> _fire;
  bool _isAnimated = false;
};

class TeamRaceMedal final : public engine::Component {
 public:
  // Fields: plate, face, shade (optional), text, and:
  //   showLastPlaces: whether fourth and fifth place also get a medal
  //   hideForEmptyScore: if true, teams without points get no medal
  void Describe(engine::Fields& fields) override;
  void Show(const TeamRaceEvent& event, const TeamRaceLooks& looks, int place, std::uint32_t score);

 private:
  void ShowPlace(const TeamRaceEvent& event, const TeamRaceLooks& looks, int place);
  base::Ref<engine::Image> _background;
  base::Ref<engine::Image> _foreground;
  base::Ref<engine::Image> _foregroundShadow;
  base::Ref<engine::Text> _text;
  bool _showLastPlaces = true;
  bool _hideMedalsForEmptyScore = false;
};

// Shows the remaining race time. Needs a Countdown on the same node.
class TeamRaceUiTimer final : public engine::Component {
 public:
  void StartTimer(TeamRaceEvent& event);  // the event must outlive this component
  void StopTimer();

 private:
  void Configure(TeamRaceEvent& event);

  base::Scope _subscriptions;
};

}  // namespace team_race
