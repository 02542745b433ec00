// Whether a level begins with a tutorial: the rules before the first game of a mode, or over the first puzzle
// of the day that one's own. Each is complete as soon as it opens, so none is ever shown twice.
#pragma once

#include "features/tutorial/rules/tutorial_contents.h"
#include "game/flow/hooks/feature_tutorials.h"
#include "game/window/window_features.h"

namespace tutorial {

class ITutorialController {
 public:
  virtual ~ITutorialController() = default;
  virtual bool IsTutorialNeeded(base::GameMode mode, game::TutorialShowType type) const = 0;
  virtual bool IsTutorialComplete(base::GameMode mode) const = 0;
  // False when there turns out to be nothing to show.
  virtual bool ShowTutorial(const game::TutorialData& data) = 0;
};

class StandardTutorialController final : public ITutorialController {
 public:
  struct Services {
    game::TutorialProvider& Taught;
    const TutorialWindowContentProvider& Contents;
  };
  explicit StandardTutorialController(Services services) : _services(services) {}

  bool IsTutorialNeeded(base::GameMode mode, game::TutorialShowType type) const override;
  bool IsTutorialComplete(base::GameMode mode) const override;
  bool ShowTutorial(const game::TutorialData& data) override;

 private:
  Services _services;
};

class SudokuOfTheDayGameWindowTutorialController final : public ITutorialController {
 public:
  // The puzzle of the day is bound later than the tutorials, or never.
  using Find = std::function<game::ISudokuOfTheDayTutorialController*()>;
  explicit SudokuOfTheDayGameWindowTutorialController(Find find) : _find(std::move(find)) {}

  bool IsTutorialNeeded(base::GameMode mode, game::TutorialShowType type) const override;
  bool IsTutorialComplete(base::GameMode mode) const override;
  bool ShowTutorial(const game::TutorialData& data) override;

 private:
  Find _find;
};

class GameTutorials final : public game::IGameTutorials {
 public:
  GameTutorials(std::unique_ptr<ITutorialController> standard, std::unique_ptr<ITutorialController> ofTheDay)
      : _standard(std::move(standard)), _ofTheDay(std::move(ofTheDay)) {}

  bool TryShowTutorial(const game::TutorialData& data, base::GameType gameType,
                       game::TutorialShowType type) override;
  bool IsTutorialComplete(base::GameMode mode, base::GameType gameType) const override;

 private:
  ITutorialController& GetController(base::GameType gameType) const;

  std::unique_ptr<ITutorialController> _standard;
  std::unique_ptr<ITutorialController> _ofTheDay;
};

}  // namespace tutorial
