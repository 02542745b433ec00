// Plays the game with text commands. The result of each command is one line of JSON:
//
//   tap new_game         {"ok":true}
//   wait 1.5             {"ok":true}
//   texts                {"ok":true,"texts":["Easy","Medium","Hard"]}
//   tap pause            {"error":"'pause' is covered by Game/popup","ok":false}
//
// Game time only advances while a command runs, so the same commands always have the same result.
// tools/README.md lists all commands.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {
class Engine;
}

namespace drive {

class Driver {
 public:
  enum class State { Playing, Ended, Killed };
  struct Game {
    engine::Engine& engine;
    State state = State::Playing;
    // How much of the analytics file the command `events` has already read, in bytes.
    std::size_t reportBytesRead = 0;
  };

  explicit Driver(engine::Engine& engine) : _game{engine} {}
  std::string Run(std::string_view line);
  State GetState() const { return _game.state; }

 private:
  Game _game;
};

}  // namespace drive
