// Lists all cups and medals for the awards catalogue.
//
// To give an event medals, use MedalId(kind, round, place) in its service, and list the same ids here:
//
//   // Called by the table in medal_lists.cpp.
//   void ListTeamRaceMedals(MedalList& list) {
//     for (const int round : list.GetListedRounds(RaceRounds))
//       for (const int place : {1, 2, 3})
//         list.Add({MedalId(MedalKind::TeamRace, round, place), base::Format("race/team-{0}", place)});
//   }
//
// The picture for first place in this example is assets/served/awards/race/team-1.svg. Its folder must also
// contain a sizes.txt with the picture sizes, and a titles.json with the medals' titles:
//
//   {"team-1": {"en": "…", "ar": "…"}, "*": {"en": "…"}}
//
// The entry "*" is used for all other pictures.
#pragma once

#include <set>
#include <vector>

#include "servers/awards/award_ids.h"
#include "servers/frame/call.h"
#include "servers/frame/rounds.h"

namespace servers {

struct Award {
  std::uint32_t id = 0;
  std::string picture;   // path relative to awards/, without extension
  std::string titleKey;  // in titles.json; defaults to the picture's file name
};

struct MedalList {
  const Call& call;
  // The server times of the player's recent launches, rounded down to multiples of 30 days. If the server
  // clock was wrong at a launch, the player may have joined a round for the wrong date, and may still win its
  // medals.
  std::vector<std::int64_t> launchTimesByServerClock;
  std::vector<Award> medals;

  // Returns the rounds whose medals must be in the catalogue. The game only downloads the catalogue at
  // startup, so this includes the next few months.
  std::set<int> GetListedRounds(const Rounds& rounds) const;
  void Add(Award medal) { medals.push_back(std::move(medal)); }
};

// Adds the medals from older Android and iOS versions of the game.
void ListImportedMedals(MedalList& list);
// Each of these functions is defined in its event's source file.
void ListTournamentMedals(MedalList& list);
void ListTeamRaceMedals(MedalList& list);
void ListCrocoMedals(MedalList& list);
void ListBookMedals(MedalList& list);
void ListHolidayMedals(MedalList& list);
void ListSeasonMedals(MedalList& list);

// Returns all medals for the catalogue. If a clock was wrong, the player may own medals from rounds that
// GetListedRounds() doesn't return. These medals are also included. Because the game requests the catalogue
// on each launch, this function also stores the time of the launch.
std::vector<Award> ListMedals(const Call& call);
std::vector<Award> ListCups(const Call& call);  // includes the cups of the next few months

}  // namespace servers
