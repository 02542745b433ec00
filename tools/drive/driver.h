// Plays the game with text commands. Each command is one line, and its result is one line of JSON:
//
//   tap new_game         {"ok":true}
//   wait 1.5             {"ok":true}
//   texts                {"ok":true,"texts":["Easy","Medium","Hard"]}
//   tap pause            {"error":"'pause' is covered by Game/popup","ok":false}
//
// Game time only advances while a command runs. So if the game starts with the same options, files and time,
// the same commands always have the same result. tools/README.md lists all commands.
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
    // The number of bytes that the command `events` has already read from the analytics file.
    std::size_t reportBytesRead = 0;
  };

  explicit Driver(engine::Engine& engine) : _game{engine} {}
  std::string Run(std::string_view line);
  State GetState() const { return _game.state; }

 private:
  Game _game;
};

}  // namespace drive
