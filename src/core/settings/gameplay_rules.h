// Small decisions about play that several features share. Each is taken anew from the remote configuration;
// while there is none, by its default.
#pragma once

#include "base/terms/game_terms.h"
#include "core/settings/settings_config.h"

namespace core {

class IConfigController;
class IDataProvider;

// Which scores count, and by which table they are made.
struct GameplayDataUtils {
  static bool IsOnlyStandardDifficultyScores();
  static bool IsDifficultyScoreIncludedIn(base::LevelDifficulty difficulty);
  static bool IsGameTypeScoreIncluded(base::GameType gameType);
  static int GetBalanceVersion();
};

// Whether the score switch can be changed in a settings window opened from this kind of game.
bool IsScoreSettingInteractable(base::GameType openedFrom, const SettingsConfigItem& item);

struct MechanicsHelper {
  static int GetMaxMistakesCount(base::GameMode mode = base::GameMode::Classic);
};

// Remote switches that are numbers: only 1 is on.
class ConfigHelper {
 public:
  explicit ConfigHelper(const IConfigController& config) : _config(config) {}
  // Reports a value that is neither 0 nor 1, and answers it all the same.
  int GetIntLikeBool(std::string_view key, int byDefault) const;

 private:
  const IConfigController& _config;
};

// Whether the player has had an answer of the support desk: from then on they find their requests in the
// menu.
struct ZendeskHelper {
  static bool MyTicketsButtonActive();
  static void SetMyTicketsButtonActive(bool isActive);
};

// Developers' switches among the stored values.
struct DebugUtils {
  static bool IsLevelDebug(bool byDefault);
  static bool IsWinDebug(bool byDefault);
};

}  // namespace core
