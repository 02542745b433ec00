// The page of the team race's screen that lists the members of the player's team by score.
#pragma once

#include "features/team_race/rules/standings.h"
#include "features/team_race/screens/race_medal.h"
#include "ui/lists/ranking_list.h"

namespace ui {
class LocalizedText;
}

namespace team_race {

class TeamRacePlayerEntryView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: medal, place, name, score, separator, highlight
  void ConfigureEntryView(const TeamRaceEvent& event, const TeamRaceResponseUserDataModel& user,
                          const ui::LeaderboardRow& row);

 private:
  void ShowPlace(const TeamRaceEvent& event, int place, int medalIndex);
  base::Ref<engine::Image> _medalImage;
  base::Ref<engine::Text> _placeText;
  base::Ref<ui::LocalizedText> _name;
  base::Ref<ui::LocalizedText> _scoreText;
  base::Ref<engine::Node> _separator;
  base::Ref<engine::Node> _highlighter;
};

class TeamRaceTabLeaderboard final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: ranking
  void OnCreate() override;
  void OnDestroy() override { SetOrientationLocked(false); }

  // Reads the current standings, which aren't updated later. `event` must outlive this component.
  void OnInit(TeamRaceEvent& event);
  void ShowLogic();
  void HideLogic() { _ranking->Finish(); }

 private:
  void ShowLastSeenPositions();
  void SetOrientationLocked(bool isLocked);

  base::Ref<ui::RankingList> _ranking;
  TeamRaceEvent* _event = nullptr;
  RankedPlayers _players;
};

}  // namespace team_race
