// Plays the game by written commands: one a line, each answered with one line of JSON.
//
//   tap new_game         {"ok":true}
//   wait 1.5             {"ok":true}
//   texts                {"ok":true,"texts":["Easy","Medium","Hard"]}
//   tap pause            {"error":"'pause' is covered by Game/popup","ok":false}
//
// No time passes but what a command takes, so the same commands always give the same game.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "base/terms/game_terms.h"

namespace engine {
class Engine;
}

namespace drive {

struct LevelRequest {
  base::GameMode mode;
  base::LevelDifficulty difficulty;
  std::optional<int> id;  // none: the game chooses
};

class Driver {
 public:
  enum class State { Playing, Ended, Killed };
  struct Game {
    engine::Engine& engine;
    // Opens a level as an ordinary game, or answers why not.
    std::function<std::string(const LevelRequest&)> openLevel;
    State state = State::Playing;
  };

  explicit Driver(Game game) : _game(std::move(game)) {}
  std::string Run(std::string_view line);
  State GetState() const { return _game.state; }

 private:
  Game _game;
};

}  // namespace drive
