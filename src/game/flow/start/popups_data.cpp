#include "game/flow/start/popups_data.h"

#include <algorithm>

#include "base/terms/keys.h"

namespace game {

using base::GameMode;

PopupsSerializationController::PopupsSerializationController(base::Path file,
                                                             const core::IPreferences& preferences,
                                                             const core::IDataProvider& store)
    : _file(std::move(file)) {
  _file.ImportOldValues([&](PopupsSaveData& data) {
    const int nextTipIndex = store.GetValue<int>(base::KeyValueConsts::OpenIconId);
    data.PauseIconId = static_cast<std::uint8_t>(nextTipIndex);
    for (const GameMode mode : base::AllGameModes) {
      const std::string_view tutorialKey = base::GetKeyValueKey(mode);
      const bool isTutorialCompleted = preferences.GetNumber(tutorialKey).value_or(0) != 0;
      if (isTutorialCompleted) data.CompletedTutorials.push_back(static_cast<std::uint8_t>(mode));
    }
  });
}

bool PopupsSerializationController::IsTutorialCompleted(GameMode mode) const {
  return std::ranges::count(_file.Get().CompletedTutorials, static_cast<std::uint8_t>(mode)) > 0;
}

void PopupsSerializationController::CompleteTutorial(GameMode mode) {
  if (IsTutorialCompleted(mode)) return;
  _file.Change([&](auto& data) { data.CompletedTutorials.push_back(static_cast<std::uint8_t>(mode)); });
}

void PopupsSerializationController::SetPauseIconId(int id) {
  _file.Change([&](auto& data) { data.PauseIconId = static_cast<std::uint8_t>(id); });
}

}  // namespace game
