// What a killed game leaves behind in "load_game.dat": whether a level was on the screen, which one, and when
// the player was last seen. The next start reads it once and opens that level again.
#pragma once

#include "base/date_time.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "serialization/records/session.h"

namespace game {

using GameData = serialization::GameLoadData;

class GameQuitDataSerializationController {
 public:
  // The first time it takes over what earlier versions kept in the preferences.
  GameQuitDataSerializationController(base::Path file, const core::IDataProvider& store);

  // None while the player never left, or when it cannot be read.
  std::optional<base::DateTime> EnterInBackground() const;
  void SetEnterInBackground(base::DateTime time);
  bool IsPaused() const { return _file.Get().IsPaused; }
  void SetIsPaused(bool isPaused);
  const GameData& Data() const { return _file.Get().Data; }
  void SetData(GameData data);

 private:
  core::SaveFile<serialization::GameQuitData> _file;
};

// Ticks as decimal text: so dates stand in this record. None for anything else.
std::optional<base::DateTime> ParseTicks(std::string_view text, base::DateKind kind);

}  // namespace game
