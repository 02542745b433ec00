#include "game/flow/absence/game_quit_data.h"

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

namespace {
// Keys under which earlier versions stored the time at which the game went into the background, and the level
// to reopen on the next launch.
struct GameQuitConstants {
  static constexpr std::string_view EnterInBackground = "SleepController_enter_in_background";
  static constexpr std::string_view LoadGameScene = "load_game_scene";
  static constexpr std::string_view LoadGameSceneWithPause = "load_game_scene_pause";
};
}  // namespace

GameQuitDataSerializationController::GameQuitDataSerializationController(base::Path file,
                                                                         const core::IDataProvider& store)
    : _file(std::move(file)) {
  _file.ImportOldValues([&](GameQuitData& quitData) {
    quitData.EnterInBackground = store.GetValue<std::string>(GameQuitConstants::EnterInBackground);
    quitData.IsPaused = store.GetValue<bool>(GameQuitConstants::LoadGameSceneWithPause);
    quitData.Data = store.GetValue<GameData>(GameQuitConstants::LoadGameScene);
  });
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
