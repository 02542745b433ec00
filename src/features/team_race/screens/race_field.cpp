/*
 * Draws the field on which the teams' rockets race. Initialize takes the teams in lane order,
 * finds the leading score and the leading rocket's height, and gives each lane a height in
 * proportion to its team's score. The lane then places its rocket and colours the score, depending
 * on whether the team is the player's. The dotted line works separately and spreads copies of a
 * template over the height of its node.
 */
#include "features/team_race/screens/race_field.h"

#include "engine/draw/gradient.h"
#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "features/team_race/race_event.h"

namespace team_race {

void TeamRaceEventDottedLine::Describe(engine::Fields& fields) {
  fields("dot", _dot);
  fields("count", _count);
}

// Surplus dots are hidden instead of removed, so the count can change in both directions when the
// device is turned. If 33 dots exist and 17 are wanted, the last 16 are hidden.
void TeamRaceEventDottedLine::ShowDottedLine(int dotsCount) {
  while (std::ssize(node().Children()) < dotsCount) _dot.Make(node());
  for (int index = 0; engine::Node * dot : node().Children()) {
    // Divides by the number of gaps. With 17 dots, index 0 is at 0, index 8 at 0.5 and index 16 at
    // 1. The lower limit of 1 avoids a division by zero for a single dot.
    const base::Vec2 anchor{0.5f, static_cast<float>(index) / static_cast<float>(std::max(dotsCount - 1, 1))};
    dot->SetAnchors({anchor, anchor});
    dot->SetActive(index++ < dotsCount);
  }
}

void TeamRaceLane::Describe(engine::Fields& fields) {
  fields("flyer", _rocketWithScore);
  fields("rocket", _rocket);
  fields("marker", _playerTeamMarker);
  fields("band", _playerTeamHighlight);
  fields("pill", _scoreBackground);
  fields("pointer", _scorePointer);
  fields("score", _score);
  fields("medal", _medal);
}

void TeamRaceLane::Show(const TeamRaceEvent& event, const RankedTeam& team, float height) {
  // Builds keys such as "TeamArrowColor" for the player's team and "DefaultArrowColor" for the
  // others.
  const auto getColour = [&](const char* keySuffix) {
    return event.Assets().Colour(std::string(team.IsPlayerTeam ? "Team" : "Default") + keySuffix);
  };
  _rocketWithScore->SetAnchors({{0, height}, {1, height}});
  _rocket->Show(event.Packs().ScreenLooks, team.Color());
  _playerTeamMarker->SetActive(team.IsPlayerTeam);
  _playerTeamHighlight->SetActive(team.IsPlayerTeam);
  _scoreBackground->SetColours(getColour("ScoreBackColor1"), getColour("ScoreBackColor2"));
  _scorePointer->SetColour(getColour("ArrowColor"));
  _score->SetColour(getColour("ScoreTextColor"));
  _score->SetText(event.GetFormattedScore(team.Score));
  _medal->Show(event, event.Packs().ScreenLooks, team.Place, team.Score);
}

void TeamRaceEventScreenField::Initialize(const TeamRaceEvent& event) {
  const std::vector<RankedTeam> teams = AssignTeamsToLanes(event.Response());
  // Starts at 1 so that the division below also works before a team has scored. All heights are
  // then 0.
  std::uint32_t leadingScore = 1;
  for (const RankedTeam& team : teams) leadingScore = std::max(leadingScore, team.Score);
  const float leadingHeight =
      CalculateMaxFieldSize(std::int64_t{event.ServerDate()} - event.StartDate(), event.MetaData().Duration);

  // Lanes and teams are matched by their position in the two lists, so the order of the lanes in
  // the layout matters.
  const auto lanes = node().GetAllInChildren<TeamRaceLane>();
  for (std::size_t i = 0; i < lanes.size(); ++i) {
    const bool hasTeam = i < teams.size();
    lanes[i]->node().SetActive(hasTeam);
    if (!hasTeam) continue;
    // With a leading height of 0.8 and scores of 200 and 50, the rockets are at 0.8 and 0.2.
    const float height =
        leadingHeight * static_cast<float>(teams[i].Score) / static_cast<float>(leadingScore);
    lanes[i]->Show(event, teams[i], height);
  }
}

}  // namespace team_race
