// Constants shared by several files of the team race.
#pragma once

#include <cstdint>

namespace team_race {

inline constexpr const char* ModuleVersion = "1.0.4";

struct RaceHeader {
  static constexpr const char *Eaid = "X-Vard-Eaid", *Euid = "X-Vard-Euid", *EventId = "X-Vard-Event-Id",
                              *ModuleVersion = "X-Vard-Module-Ver", *State = "X-Vard-State",
                              *Time = "X-Vard-Time", *UpdateTime = "X-Vard-Update-Time";
};
inline constexpr int UnpublishedCode = 406;  // HTTP status if the server doesn't know the event

inline constexpr float TimeOutSeconds = 10;
inline constexpr float TimeOutForOpenScreenSeconds = 5;

inline constexpr int TeamsCount = 5;
inline constexpr int CenterRowIndex = 2;  // the lane of the player's team
inline constexpr int MedalsCount = 3;

inline constexpr const char* BannerPlacement = "banner";

}  // namespace team_race
