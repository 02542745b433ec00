// Constants that are shared by the files of the croco quest.
#pragma once

#include <cstdint>
#include <functional>

namespace croco {

using Action = std::function<void()>;

inline constexpr std::uint32_t LevelsCountMin = 3;
// Each level except the last one has a crocodile on the screen, so this also limits the number of crocodiles.
inline constexpr std::uint32_t LevelsCountMax = 1000;
// The number of figures on the screen that represent all bots (simulated players).
inline constexpr std::uint32_t EnemiesVisualsCount = 10;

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
