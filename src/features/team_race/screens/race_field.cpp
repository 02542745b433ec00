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

void TeamRaceEventDottedLine::ShowDottedLine(int dotsCount) {
  while (std::ssize(node().Children()) < dotsCount) _dot.Make(node());
  for (int index = 0; engine::Node * dot : node().Children()) {
    const base::Vec2 anchor{0.5f, static_cast<float>(index) / static_cast<float>(std::max(dotsCount - 1, 1))};
    dot->SetAnchors({anchor, anchor});
    dot->SetActive(index++ < dotsCount);
  }
}

void TeamRaceLane::Describe(engine::Fields& fields) {
  fields("flyer", _flyer);
  fields("rocket", _rocket);
  fields("marker", _marker);
  fields("band", _band);
  fields("pill", _pill);
  fields("pointer", _pointer);
  fields("score", _score);
  fields("medal", _medal);
}

void TeamRaceLane::Show(const TeamRaceEvent& event, const RankedTeam& team, float height) {
  const auto getColour = [&](const char* keySuffix) {
    return event.Assets().Colour(std::string(team.IsPlayerTeam ? "Team" : "Default") + keySuffix);
  };
  _flyer->SetAnchors({{0, height}, {1, height}});
  _rocket->Show(event.Packs().ScreenLooks, team.Color());
  _marker->SetActive(team.IsPlayerTeam);
  _band->SetActive(team.IsPlayerTeam);
  _pill->SetColours(getColour("ScoreBackColor1"), getColour("ScoreBackColor2"));
  _pointer->SetColour(getColour("ArrowColor"));
  _score->SetColour(getColour("ScoreTextColor"));
  _score->SetText(event.GetFormattedScore(team.Score));
  _medal->Show(event, event.Packs().ScreenLooks, team.Place, team.Score);
}

void TeamRaceEventScreenField::Initialize(const TeamRaceEvent& event) {
  const std::vector<RankedTeam> teams = AssignTeamsToLanes(event.Response());
  std::uint32_t leadingScore = 1;
  for (const RankedTeam& team : teams) leadingScore = std::max(leadingScore, team.Score);
  const float leadingHeight =
      CalculateMaxFieldSize(std::int64_t{event.ServerDate()} - event.StartDate(), event.MetaData().Duration);

  auto team = teams.begin();
  for (TeamRaceLane* lane : node().GetAllInChildren<TeamRaceLane>()) {
    lane->node().SetActive(team != teams.end());
    if (team == teams.end()) continue;
    lane->Show(event, *team,
               leadingHeight * static_cast<float>(team->Score) / static_cast<float>(leadingScore));
    ++team;
  }
}

}  // namespace team_race
