// Stores in "load_game.dat" whether a level is open that can be continued, what kind of level it is, and when
// the player last used the game. If the game is killed, the next start reads this and opens the level again,
// unless the player was away for too long.
#pragma once

#include "base/date_time.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "serialization/records/session.h"

namespace game {

using GameData = serialization::GameLoadData;

class GameQuitDataSerializationController {
 public:
  // If the file doesn't exist yet, the values are imported from the preferences of earlier versions.
  GameQuitDataSerializationController(base::Path file, const core::IDataProvider& store);

  // Returns std::nullopt if the player has never left the game, or if the stored time is invalid.
  std::optional<base::DateTime> EnterInBackground() const;
  void SetEnterInBackground(base::DateTime time);
  bool IsPaused() const { return _file.Get().IsPaused; }
  void SetIsPaused(bool isPaused);
  const GameData& Data() const { return _file.Get().Data; }
  void SetData(GameData data);

 private:
  core::SaveFile<serialization::GameQuitData> _file;
};

// Reads a date that is stored as a decimal number of ticks. Returns std::nullopt if the text is invalid.
std::optional<base::DateTime> ParseTicks(std::string_view text, base::DateKind kind);

}  // namespace game
