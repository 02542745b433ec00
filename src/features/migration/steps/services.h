// The parts of the game that an import uses, and functions that are the same for the Android and iOS imports.
#pragma once

#include <functional>

#include "base/files.h"
#include "base/terms/game_terms.h"

namespace base {
class ISettings;
}
namespace core {
class DbProvider;
class GameProfileManager;
class GlobalSettingsSerializationController;
class IDataProvider;
class UserProfileManager;
}  // namespace core
namespace engine {
class Engine;
}
namespace game {
class IUnlockDifficultyController;
class LevelDataUtilsSerializationController;
struct LevelProviders;
class PopupsSerializationController;
}  // namespace game
namespace platform {
class VardAppController;
}
namespace ui {
class GameThemeManager;
class WindowsManager;
}  // namespace ui

namespace migration {

using Action = std::function<void()>;

struct ImportServices {
  base::Path OldFolder;
  engine::Engine& Engine;
  ui::WindowsManager& Windows;
  core::IDataProvider& Store;
  core::DbProvider& Database;
  core::GameProfileManager& GameProfile;
  core::UserProfileManager& UserProfile;
  base::ISettings& Settings;
  core::GlobalSettingsSerializationController& SettingsFile;
  ui::GameThemeManager& Themes;
  game::LevelProviders& Levels;
  game::LevelDataUtilsSerializationController& LevelsFile;
  game::PopupsSerializationController& Tutorials;
  game::IUnlockDifficultyController* Unlock;
  platform::VardAppController& App;
  Action StartAwardsAndCalendar;  // both read imported data while they start
};

// Stores the number of levels won at `difficulty`. If there are any new wins, also unlocks this difficulty
// and all easier ones.
void UpdateUnlockedDifficulties(const ImportServices& services, base::LevelDifficulty difficulty, int wins);
void SetTutorialShown(const ImportServices& services, base::GameMode mode, bool isShown);

}  // namespace migration
