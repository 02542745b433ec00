// "popups_settings.dat": which game modes have been explained to the player, and which tip the pause window
// shows next.
#pragma once

#include "base/terms/game_modes.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"

namespace game {

struct PopupsSaveData {
  std::vector<std::uint8_t> CompletedTutorials;  // GameMode numbers without duplicates
  std::uint8_t PauseIconId = 0;

  bool operator==(const PopupsSaveData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::PopupsSaveData> {
  using Data = game::PopupsSaveData;
  static constexpr RecordInfo Info{.name = "PopupsSaveData", .classId = 1, .payloadType = 28};
  static constexpr std::tuple Fields{Field{1, &Data::CompletedTutorials, FieldRule::List},
                                     Field{2, &Data::PauseIconId}};
};

namespace game {

class PopupsSerializationController {
 public:
  // If the file doesn't exist yet, imports the values that earlier versions stored in the preferences.
  PopupsSerializationController(base::Path file, const core::IPreferences& preferences,
                                const core::IDataProvider& store);

  bool IsTutorialCompleted(base::GameMode mode) const;
  void CompleteTutorial(base::GameMode mode);
  int PauseIconId() const { return _file.Get().PauseIconId; }
  void SetPauseIconId(int id);

 private:
  core::SaveFile<PopupsSaveData> _file;
};

}  // namespace game
