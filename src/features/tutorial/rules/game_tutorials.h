// Decides whether a level starts with a tutorial, for example because it is the player's first one in a game
// mode.
#pragma once

#include "features/tutorial/rules/tutorial_contents.h"
#include "game/window/window_features.h"
#include "platform/services/status_bar_style.h"

namespace tutorial {

class ITutorialController {
 public:
  virtual ~ITutorialController() = default;
  virtual bool IsTutorialNeeded(base::GameMode mode, game::TutorialShowType type) const = 0;
  virtual bool IsTutorialComplete(base::GameMode mode) const = 0;
  // Returns false if there was nothing to show.
  virtual bool ShowTutorial(const game::TutorialData& data) const = 0;
};

class StandardTutorialController final : public ITutorialController {
 public:
  struct Services {
    game::TutorialProvider& CompletedTutorials;
    const TutorialWindowContentProvider& Contents;
  };
  explicit StandardTutorialController(Services services) : _services(services) {}

  bool IsTutorialNeeded(base::GameMode mode, game::TutorialShowType type) const override;
  bool IsTutorialComplete(base::GameMode mode) const override;
  bool ShowTutorial(const game::TutorialData& data) const override;

 private:
  Services _services;
};

// The tutorial that is shown when the player opens a puzzle of the day for the first time. The feature
// puzzle_of_the_day implements it.
class ISudokuOfTheDayTutorialController {
 public:
  virtual ~ISudokuOfTheDayTutorialController() = default;
  virtual bool IsTutorialCompleted() const = 0;  // also true while the tutorial is shown for the first time
  virtual void ShowTutorial(ui::WindowsManager& windows, const std::string& placement,
                            std::function<void()> onClose, platform::StatusBarStyle statusBar) = 0;
};

class SudokuOfTheDayGameWindowTutorialController final : public ITutorialController {
 public:
  // Returns the tutorial of the puzzle of the day, or null if there is none. It is created later than this
  // object.
  using Find = std::function<ISudokuOfTheDayTutorialController*()>;
  explicit SudokuOfTheDayGameWindowTutorialController(Find find) : _findTutorial(std::move(find)) {}

  bool IsTutorialNeeded(base::GameMode mode, game::TutorialShowType type) const override;
  bool IsTutorialComplete(base::GameMode mode) const override;
  bool ShowTutorial(const game::TutorialData& data) const override;

 private:
  Find _findTutorial;
};

class GameTutorials final : public game::IGameTutorials {
 public:
  GameTutorials(StandardTutorialController::Services standard,
                SudokuOfTheDayGameWindowTutorialController::Find findPuzzleOfTheDayTutorial)
      : _standard(standard), _puzzleOfTheDay(std::move(findPuzzleOfTheDayTutorial)) {}

  bool TryShowTutorial(const game::TutorialData& data, base::GameType gameType,
                       game::TutorialShowType type) override;
  bool IsTutorialComplete(base::GameMode mode, base::GameType gameType) const override;

 private:
  const ITutorialController& GetController(base::GameType gameType) const;

  StandardTutorialController _standard;
  SudokuOfTheDayGameWindowTutorialController _puzzleOfTheDay;
};

}  // namespace tutorial
