// What a race takes from its packs. Each of the two has a record that names the rest.
#pragma once

#include "features/events/screens/popup_contents.h"

namespace ui {
class Pack;
}

namespace team_race {

// The pictures that depend on the standings; all others stand in the layouts.
struct TeamRaceLooks {
  static constexpr std::string_view RecordName = "TeamRaceLooks";
  std::vector<std::string> Rockets;  // by a team's colour
  std::vector<std::string> RocketsWindow;
  std::vector<std::string> PlacementTeamLeaderboard;  // by place; none: a plain medal in the place's colours
  std::vector<std::string> PlacementPersonalLeaderboard;  // gold, silver, bronze

  void Describe(engine::Fields& fields);  // lists: rocket, window, place, listMedal
};

struct TeamRaceRewardPages {
  static constexpr std::string_view RecordName = "TeamRaceRewardPages";
  engine::Template AwardPageTeam;
  engine::Template AwardPagePersonal;

  void Describe(engine::Fields& fields);  // team, personal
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

  // Each answers with the first thing that the pack lacks, or with nothing.
  std::string_view ReadBanner(ui::Pack& pack);
  std::string_view ReadResources(ui::Pack& pack);
};

}  // namespace team_race
