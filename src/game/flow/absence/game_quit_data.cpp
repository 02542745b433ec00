#include "game/flow/absence/game_quit_data.h"

#include "base/terms/keys.h"
#include "base/time_utils.h"

template <>
struct core::JsonRecord<game::GameData> {
  using Data = game::GameData;
  static constexpr std::tuple Fields{
      JsonField{"LoadGameScene", &Data::LoadGameScene}, JsonField{"IsDcLevel", &Data::IsDcLevel},
      JsonField{"DcDate", &Data::DcDate}, JsonField{"IsMathPuzzle", &Data::IsMathPuzzle},
      JsonField{"IsSudokuOfTheDay", &Data::IsSudokuOfTheDay}};
};

namespace game {

using base::GameQuitConstants;

GameQuitDataSerializationController::GameQuitDataSerializationController(base::Path file,
                                                                         const core::IDataProvider& store)
    : _file(std::move(file)) {
  _file.EditWithoutSaving().IsMigrated = true;  // written with the next change
  if (_file.WasRead()) return;
  const auto importPreferences = [&](serialization::GameQuitData& quitData) {
    quitData.EnterInBackground = store.GetValue<std::string>(GameQuitConstants::EnterInBackground);
    quitData.IsPaused = store.GetValue<bool>(GameQuitConstants::LoadGameSceneWithPause);
    quitData.Data = store.GetValue<GameData>(GameQuitConstants::LoadGameScene);
  };
  _file.Change(importPreferences);
}

std::optional<base::DateTime> GameQuitDataSerializationController::EnterInBackground() const {
  return base::ParseTicks(_file.Get().EnterInBackground, base::DateKind::Utc);
}

void GameQuitDataSerializationController::SetEnterInBackground(base::DateTime time) {
  _file.Change([&](auto& data) { data.EnterInBackground = std::to_string(time.Ticks()); });
}

void GameQuitDataSerializationController::SetIsPaused(bool isPaused) {
  _file.Change([&](auto& data) { data.IsPaused = isPaused; });
}

void GameQuitDataSerializationController::SetData(GameData gameData) {
  _file.Change([&](auto& data) { data.Data = std::move(gameData); });
}

}  // namespace game
