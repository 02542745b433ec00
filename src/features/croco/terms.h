// The names and figures of the croco quest that leave the program or that several of its files share.
#pragma once

#include <cstdint>
#include <functional>

namespace croco {

using Action = std::function<void()>;

inline constexpr std::uint32_t LevelsCountMin = 3;
inline constexpr std::uint32_t LevelsCountMax = 1000;     // each is a crocodile on the screen
inline constexpr std::uint32_t EnemiesVisualsCount = 10;  // figures that stand for all the bots

struct ScreenIds {
  static constexpr const char *Event = "croco_quest_event_screen", *Pause = "croco_quest_pause",
                              *Tutorial = "croco_quest_tutorial", *FinishLose = "croco_quest_finish_lose",
                              *FinishWin = "croco_quest_finish_win";
};

struct Sounds {
  static constexpr const char *JumpPlayers = "croco_players_jump", *UserFail = "croco_user_fail",
                              *Finish = "croco_finish";
};

}  // namespace croco
