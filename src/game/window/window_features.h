// Interfaces for features that add something to the window of a level. Each of them is optional.
#pragma once

#include <functional>
#include <string>

#include "base/geometry.h"
#include "base/signal.h"
#include "base/terms/game_terms.h"
#include "game/window/popups/tooltip_manager.h"

namespace engine {
class Node;
class OpacityGroup;
}  // namespace engine
namespace ui {
class WindowsManager;
}

namespace game {

// --- advertisements during a level

// What triggered an advertisement during a level. `Numbers`: the player placed the last copy of a digit.
// `Cells`: any correct digit was entered, even by a hint or autocomplete.
enum class GameInterTriggerType { None = 0, Numbers = 1, Cells = 2 };

// Announces an advertisement during a level, and returns to the level afterwards.
class IGameInterAnimation {
 public:
  virtual ~IGameInterAnimation() = default;
  struct Setting {
    std::function<void()> OnInAnimationComplete;
    std::function<void()> OnOutAnimationComplete;
  };
  virtual void Setup(Setting setting, engine::OpacityGroup& mainUi, engine::OpacityGroup& gameArea,
                     base::Vec2 badgePosition) = 0;
  virtual void Play() = 0;
  virtual void PlayBack() = 0;
  virtual void RepositionBadge(base::Vec2 position) = 0;
};

class IGameInterController {
 public:
  virtual ~IGameInterController() = default;
  virtual void ResetInterDelay() = 0;  // restarts the waiting time before the next advertisement
  virtual bool IsInterstitialReady(GameInterTriggerType trigger, base::LevelDifficulty difficulty,
                                   int countEmptyCells) = 0;
  // Calls `onComplete` after the advertisement, or immediately if there is none.
  virtual void ShowInter(GameInterTriggerType trigger, base::LevelDifficulty difficulty,
                         std::function<void()> onComplete) = 0;
  virtual IGameInterAnimation& GetInterAnimation(engine::Node& parent) = 0;
};

// --- start of a level

enum class TutorialShowType { PreGame = 0, InGame = 1 };  // before the level is visible, or over the board
struct TutorialData {
  base::GameMode GameMode = base::GameMode::Classic;
  std::string ScreenId;
  std::function<void()> OnComplete;
  ui::WindowsManager* WindowsManager = nullptr;
};
class IGameTutorials {
 public:
  virtual ~IGameTutorials() = default;
  // Returns false if no tutorial is needed.
  virtual bool TryShowTutorial(const TutorialData& data, base::GameType gameType, TutorialShowType type) = 0;
  virtual bool IsTutorialComplete(base::GameMode mode, base::GameType gameType) const = 0;
};

// Provides the percentage of players who solve a level.
class IWinRateController {
 public:
  virtual ~IWinRateController() = default;
  virtual float GetWinRate(base::GameMode mode, base::GameType gameType, base::LevelDifficulty difficulty,
                           int levelId) const = 0;
};

// Provides the titles that seasonal events give to their levels.
class ILiveOpsLocalization {
 public:
  virtual ~ILiveOpsLocalization() = default;
  // `withFix` prepares the title for display in Arabic.
  virtual std::string GetEventTitle(bool withFix) const = 0;
};

// --- fast mode

// A tooltip for the fast mode switch. The game window looks for it among its components.
class IFastModeTooltip : public ITooltip {
 public:
  virtual void Show(std::function<void()> onClosed) = 0;
};

// --- score

class IBestScoresController {
 public:
  virtual ~IBestScoresController() = default;
  virtual bool Available() const = 0;  // if true, this feature displays the score
  virtual bool RecordWasBeaten() const = 0;
  virtual bool RecordAnimationInProgress() const = 0;
  base::Signal<> RecordAnimationCompleted;
};

class IScoreAnimationController {
 public:
  virtual ~IScoreAnimationController() = default;
  virtual bool Enabled() const = 0;  // if true, this feature updates the score in the bar above the board
};

}  // namespace game
