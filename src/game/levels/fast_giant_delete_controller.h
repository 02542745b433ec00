// Two difficulties of earlier versions, Fast and Giant, went when harder ones came. Once, their players are
// told, get hints for it and are offered another difficulty.
#pragma once

#include <functional>

#include "base/date_time.h"
#include "base/terms/game_terms.h"
#include "core/saves/save_file.h"
#include "game/levels/hints_data.h"
#include "serialization/records/progress.h"

namespace game {

class FastGiantDeleteController {
 public:
  struct Player {
    HintsData& Hints;
    // Ordinary classic games of that difficulty that have ended since then, and the one that is still open.
    std::function<int(base::LevelDifficulty, base::DateTime since)> CountStartedGames;
    std::function<void()> ForgetSavedGame;  // the next start opens the menu
  };
  // `file`: "fg_deleted.dat".
  FastGiantDeleteController(base::Path file, Player player)
      : _file(std::move(file)), _player(std::move(player)) {}

  // Does it once for an installation.
  void TryToDeleteFastGiant();

  bool NeedShowPopup() const { return _file.Get().NeedShowPopup; }
  void SetNeedShowPopup(bool value);
  void OnClickPopup() { SetNeedShowPopup(false); }
  // What the popup offers instead; Undefined: nothing.
  base::LevelDifficulty OpenDifficulty() const { return _openDifficulty; }

 private:
  void ChooseOpenDifficulty();

  core::SaveFile<serialization::FastGiantDeletedSerializableData> _file;
  Player _player;
  base::LevelDifficulty _openDifficulty = base::LevelDifficulty::Undefined;
};

}  // namespace game
