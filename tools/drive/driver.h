// Plays the game by written commands: one a line, each answered with one line of JSON.
//
//   tap new_game         {"ok":true}
//   wait 1.5             {"ok":true}
//   texts                {"ok":true,"texts":["Easy","Medium","Hard"]}
//   tap pause            {"error":"'pause' is covered by Game/popup","ok":false}
//
// No time passes but what a command takes, so the same commands always give the same game.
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
    std::size_t reportsRead = 0;  // bytes of the file in which the device notes analytics events
  };

  explicit Driver(engine::Engine& engine) : _game{engine} {}
  std::string Run(std::string_view line);
  State GetState() const { return _game.state; }

 private:
  Game _game;
};

}  // namespace drive
