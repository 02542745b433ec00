// Reads the contents of a team race's banner pack and resource pack.
#pragma once

#include "features/events/screens/popup_pages.h"

namespace engine {
class Image;
}
namespace ui {
class Pack;
}

namespace team_race {

// Pictures that depend on the standings. All other pictures are defined in the layouts.
struct TeamRaceLooks {
  static constexpr std::string_view RecordName = "TeamRaceLooks";
  std::vector<std::string> Rockets;  // one for each team colour
  std::vector<std::string> RocketsWindow;
  // The teams' medals, from first place down. If the list is empty, plain gold, silver and bronze medals are
  // shown.
  std::vector<std::string> PlacementTeamLeaderboard;
  std::vector<std::string> PlacementPersonalLeaderboard;  // gold, silver, bronze

  void Describe(engine::Fields& fields);  // Fields (all lists): rocket, window, place, listMedal
};

// Shows one of the pictures in a list of TeamRaceLooks, or the first one if `index` is invalid.
void ShowPictureAt(engine::Image& image, const std::vector<std::string>& pictures, int index);

struct TeamRaceRewardPages {
  static constexpr std::string_view RecordName = "TeamRaceRewardPages";
  engine::Template AwardPageTeam;
  engine::Template AwardPagePersonal;

  void Describe(engine::Fields& fields);  // Fields: team, personal
};

struct PackContents {
  engine::Template Banner;
  TeamRaceLooks BannerLooks;
  engine::Template Widget;
  TeamRaceLooks WidgetLooks;
  TeamRaceLooks ScreenLooks;
  engine::Template FinishContentLose;
  events::EventPages Tutorials;
  TeamRaceRewardPages Rewards;

  // These functions return an error for the first missing part, or an empty string if nothing is missing.
  std::string ReadBanner(ui::Pack& pack);
  std::string ReadResources(ui::Pack& pack);
};

}  // namespace team_race
