// Stores in "load_game.dat" whether the player is in a level that can be continued, and when they last used
// the game. If the game is killed, it reopens the level on the next launch, unless the player was away for
// too long.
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

  // Returns the time when the player last left the game. Returns std::nullopt if this has never happened, or
  // if the stored time is invalid.
  std::optional<base::DateTime> EnterInBackground() const;
  void SetEnterInBackground(base::DateTime time);
  bool IsPaused() const { return _file.Get().IsPaused; }
  void SetIsPaused(bool isPaused);
  const GameData& Data() const { return _file.Get().Data; }
  void SetData(GameData data);

 private:
  core::SaveFile<serialization::GameQuitData> _file;
};

// Parses a date that is stored as a number of ticks. Returns std::nullopt if the text is invalid.
std::optional<base::DateTime> ParseTicks(std::string_view text, base::DateKind kind);

}  // namespace game
