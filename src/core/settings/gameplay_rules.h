// Small rules of the game that several features share. Most of them are read from the remote configuration at
// each call. Without a configuration, they have default values.
#pragma once

#include "base/terms/game_terms.h"
#include "core/settings/settings_config.h"

namespace core {

class IConfigController;
class IDataProvider;

// Which scores count, and which version of the score table is used.
struct GameplayDataUtils {
  static bool IsOnlyStandardDifficultyScores();
  static bool IsDifficultyScoreIncludedIn(base::LevelDifficulty difficulty);
  static bool IsGameTypeScoreIncluded(base::GameType gameType);
  static int GetBalanceVersion();
};

// Returns whether the player can change the score setting, if the settings window was opened from this type
// of game.
bool IsScoreSettingInteractable(base::GameType openedFrom, const SettingsConfigItem& item);

struct MechanicsHelper {
  static int GetMaxMistakesCount(base::GameMode mode = base::GameMode::Classic);
};

// Reads switches that the remote configuration stores as numbers. Only 1 means on.
class ConfigHelper {
 public:
  explicit ConfigHelper(const IConfigController& config) : _config(config) {}
  // Returns the value even if it is neither 0 nor 1, but then also reports it.
  int GetIntLikeBool(std::string_view key, int byDefault) const;

 private:
  const IConfigController& _config;
};

// Whether the player has received an answer from the support. Not used by this game, because its menu always
// has an entry for the player's messages.
struct ZendeskHelper {
  static bool MyTicketsButtonActive();
  static void SetMyTicketsButtonActive(bool isActive);
};

// Switches for developers. They are read from the stored values.
struct DebugUtils {
  static bool IsLevelDebug(bool byDefault);
  static bool IsWinDebug(bool byDefault);
};

}  // namespace core
