// Compensates players of earlier versions for the difficulties Fast and Giant, which were removed. They get
// free hints once, and a popup explains the change and may suggest another difficulty.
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
    // Returns how many ordinary classic levels of this difficulty have ended since `since`, plus 1 if there
    // is a saved level that the player can continue.
    std::function<int(base::LevelDifficulty, base::DateTime since)> CountStartedGames;
    std::function<void()> ClearSavedGame;  // makes the next launch open the menu
  };
  // `file` is "fg_deleted.dat".
  FastGiantDeleteController(base::Path file, Player player)
      : _file(std::move(file)), _player(std::move(player)) {}

  // Gives the player the free hints, but only once per installation.
  void TryToDeleteFastGiant();

  bool NeedShowPopup() const { return _file.Get().NeedShowPopup; }
  void SetNeedShowPopup(bool value);
  void OnClickPopup() { SetNeedShowPopup(false); }
  // The difficulty that the popup suggests, or Undefined if there is no suggestion.
  base::LevelDifficulty OpenDifficulty() const { return _openDifficulty; }

 private:
  void ChooseOpenDifficulty();

  core::SaveFile<serialization::FastGiantDeletedSerializableData> _file;
  Player _player;
  base::LevelDifficulty _openDifficulty = base::LevelDifficulty::Undefined;
};

}  // namespace game
