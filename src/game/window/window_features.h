// What the window of a level asks of features. Each binds itself under its interface; while it does not
// exist, the window does without it.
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

class BoardModel;
class IBoardView;

// --- advertisements in the middle of a level

// What the player did: the last of a digit was placed, or any right one.
enum class GameInterTriggerType { None = 0, Numbers = 1, Cells = 2 };

// Covers the game before such an advertisement, and uncovers it afterwards.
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
  virtual void ResetInterDelay() = 0;  // the wait for the next one begins anew
  virtual bool IsInterstitialReady(GameInterTriggerType trigger, base::LevelDifficulty difficulty,
                                   int countEmptyCells) = 0;
  // Calls back once it is over; at once when there is none.
  virtual void ShowInter(GameInterTriggerType trigger, base::LevelDifficulty difficulty,
                         std::function<void()> onComplete) = 0;
  virtual IGameInterAnimation& GetInterAnimation(engine::Node& parent) = 0;
};

// --- the opening of a level

enum class TutorialShowType { PreGame = 0, InGame = 1 };  // before the level shows, or over the board
struct TutorialData {
  base::GameMode GameMode = base::GameMode::Classic;
  std::string ScreenId;
  std::function<void()> OnComplete;
  ui::WindowsManager* WindowsManager = nullptr;
};
class IGameTutorials {
 public:
  virtual ~IGameTutorials() = default;
  // False when the player knows all that already.
  virtual bool TryShowTutorial(const TutorialData& data, base::GameType gameType, TutorialShowType type) = 0;
  virtual bool IsTutorialComplete(base::GameMode mode, base::GameType gameType) const = 0;
};

// How many of a hundred players solve a level.
class IWinRateController {
 public:
  virtual ~IWinRateController() = default;
  virtual float GetWinRate(base::GameMode mode, base::GameType gameType, base::LevelDifficulty difficulty,
                           int levelId) const = 0;
};

// Seasonal events give their levels a title of their own.
class ILiveOpsLocalization {
 public:
  virtual ~ILiveOpsLocalization() = default;
  virtual std::string GetEventTitle(bool withFix) const = 0;  // `withFix`: shaped for Arabic
};

// --- the fast mode

// Tells of its switch. Lies in the game's window, where that finds it by itself.
class IFastModeTooltip : public ITooltip {
 public:
  virtual void Show(std::function<void()> onClosed) = 0;
};

// --- the score

class IBestScoresController {
 public:
  virtual ~IBestScoresController() = default;
  virtual bool Available() const = 0;  // then it shows the score
  virtual bool RecordWasBeaten() const = 0;
  virtual bool RecordAnimationInProgress() const = 0;
  base::Signal<> RecordAnimationCompleted;
};

class IScoreAnimationController {
 public:
  virtual ~IScoreAnimationController() = default;
  virtual bool Enabled() const = 0;  // then it brings each new score into the bar
};

// --- the explained hint

// Lies in the game's window, where that finds it by itself.
class ISmartHintPanel {
 public:
  virtual ~ISmartHintPanel() = default;
  virtual void Init(BoardModel& board, IBoardView& view, base::GameType gameType) = 0;
  virtual void EndLevel() = 0;  // the board is about to go
  // Explains the next step; false when it finds none.
  virtual bool ActivateHint() = 0;
  // The technique that it explains now, as analytics knows it: "hidden_singles".
  virtual std::string ActiveType() const = 0;
  virtual void HideBubble() = 0;
  virtual void OnOrientationChange() = 0;
  base::Signal<> OnClose;
  base::Signal<> OnPromoBubbleShow;
};

}  // namespace game
