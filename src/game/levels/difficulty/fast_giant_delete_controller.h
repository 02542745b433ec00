// Gives free hints to players of earlier versions, because the difficulties Fast and Giant were removed. A
// popup explains the change and may suggest another difficulty.
#pragma once

#include <functional>

#include "base/date_time.h"
#include "base/terms/game_terms.h"
#include "core/saves/save_file.h"
#include "game/levels/saves/hints_data.h"
#include "serialization/record.h"

namespace game {

// "fg_deleted.dat": whether the player has already received free hints because the difficulties Fast and
// Giant were removed, and whether a popup still has to explain this.
struct FastGiantDeletedSerializableData {
  bool FastGiantDeleted = false;
  bool NeedShowPopup = false;

  bool operator==(const FastGiantDeletedSerializableData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::FastGiantDeletedSerializableData> {
  using Data = game::FastGiantDeletedSerializableData;
  static constexpr RecordInfo Info{
      .name = "FastGiantDeletedSerializableData", .classId = 210, .payloadType = 21};
  static constexpr std::tuple Fields{Field{1, &Data::FastGiantDeleted}, Field{2, &Data::NeedShowPopup}};
};

namespace game {

class FastGiantDeleteController {
 public:
  struct Player {
    HintsData& Hints;
    // Counts the ordinary classic levels of this difficulty that have ended since `since`, plus the saved
    // one, if any.
    std::function<int(base::LevelDifficulty, base::DateTime since)> CountStartedGames;
    std::function<void()> OpenMenuAtNextLaunch;  // instead of the unfinished level
  };
  // `file` is the path of "fg_deleted.dat".
  FastGiantDeleteController(base::Path file, Player player)
      : _file(std::move(file)), _player(std::move(player)) {}

  // Gives the player free hints, because the difficulties Fast and Giant were removed. Only does this once
  // per installation.
  void TryToDeleteFastGiant();

  bool NeedShowPopup() const { return _file.Get().NeedShowPopup; }
  void SetNeedShowPopup(bool value);
  void OnClickPopup() { SetNeedShowPopup(false); }
  // The difficulty that the popup suggests, or Undefined if there is no suggestion.
  base::LevelDifficulty OpenDifficulty() const { return _openDifficulty; }

 private:
  void CompensateForRemovedDifficulties();
  void ChooseSuggestedDifficulty();

  core::SaveFile<FastGiantDeletedSerializableData> _file;
  Player _player;
  base::LevelDifficulty _openDifficulty = base::LevelDifficulty::Undefined;
};

}  // namespace game
