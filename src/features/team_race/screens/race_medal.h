// The medal for a team's place in the race.
#pragma once

#include <array>

#include "engine/scene/component.h"
#include "features/team_race/screens/pack_data.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace team_race {

class TeamRaceEvent;

// Suffixes of the colour keys for medals.
inline constexpr std::array MedalNames{"Gold", "Silver", "Bronze"};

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

}  // namespace team_race
