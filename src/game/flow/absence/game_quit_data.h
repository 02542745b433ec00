// Stores when the player last used the game and whether they were in a level. After the game was killed, the
// next launch reopens the level, unless the player was away for too long.
#pragma once

#include "base/date_time.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "serialization/records/session.h"

namespace game {

using GameData = serialization::GameLoadData;

class GameQuitDataSerializationController {
 public:
  // If the file doesn't exist yet, imports the values that earlier versions stored in the preferences.
  GameQuitDataSerializationController(base::Path file, const core::IDataProvider& store);

  // Returns the time when the player last left the game, or std::nullopt if it is unknown.
  std::optional<base::DateTime> EnterInBackground() const;
  void SetEnterInBackground(base::DateTime time);
  bool IsPaused() const { return _file.Get().IsPaused; }
  void SetIsPaused(bool isPaused);
  const GameData& Data() const { return _file.Get().Data; }
  void SetData(GameData data);

 private:
  core::SaveFile<serialization::GameQuitData> _file;
};

}  // namespace game
