// A team's rocket, as shown on the team race's banner, widget and screen.
#pragma once

#include "engine/scene/component.h"
#include "features/team_race/screens/pack_data.h"

namespace engine {
class Image;
}

namespace team_race {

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

}  // namespace team_race
