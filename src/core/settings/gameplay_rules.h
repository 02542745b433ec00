// Small game rules that several features share. Most of them can be changed by the remote configuration.
#pragma once

#include "base/terms/game_terms.h"
#include "core/settings/settings_config.h"

namespace core {

class IConfigController;
class IDataProvider;

// Decides which levels' scores count in tournaments, and which version of the score table is used.
struct GameplayDataUtils {
  static bool IsOnlyStandardDifficultyScores();
  static bool IsDifficultyScoreIncludedIn(base::LevelDifficulty difficulty);
  static bool IsGameTypeScoreIncluded(base::GameType gameType);
  static int GetBalanceVersion();
};

// Returns true if the player can change the "Score" setting. `openedFrom` is the type of the level that is
// open.
bool IsScoreSettingInteractable(base::GameType openedFrom, const SettingsConfigItem& item);

struct MechanicsHelper {
  static int GetMaxMistakesCount(base::GameMode mode = base::GameMode::Classic);
};

// Reads on/off switches, which the remote configuration stores as numbers. Only 1 means on.
class ConfigHelper {
 public:
  explicit ConfigHelper(const IConfigController& config) : _config(config) {}
  // Returns values other than 0 and 1 unchanged, but also reports them as errors.
  int GetIntLikeBool(std::string_view key, int byDefault) const;

 private:
  const IConfigController& _config;
};

// Remembers whether the player has ever received a reply from customer support. Currently unused.
struct ZendeskHelper {
  static bool MyTicketsButtonActive();
  static void SetMyTicketsButtonActive(bool isActive);
};

// Debugging switches for developers, which are read from the stored key-value data.
struct DebugUtils {
  static bool IsLevelDebug(bool byDefault);
  static bool IsWinDebug(bool byDefault);
};

}  // namespace core
