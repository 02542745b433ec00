// The math puzzle's tutorial: an animated finger shows the player how to place tiles.
#pragma once

#include "base/scope.h"
#include "core/schedule/stopwatch.h"
#include "features/math/screens/grid_math_puzzle.h"
#include "game/analytics/tutorial_analytics.h"
#include "ui/controls/clicks.h"
#include "ui/texts/localized_text.h"

namespace math {

class MathPuzzleTutorial final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: step, skip, finger, tooltip, arrow, text, signs
  void OnCreate() override;
  void OnEnable() override;

  // `onFinish` is called after the last step, or when the player skips the tutorial.
  void Show(GridMathPuzzle& grid, int pageIndex, game::TutorialSource source, std::function<void()> onFinish);
  void Hide();
  bool IsShown() const { return node().IsSelfActive(); }
  void SendCloseEvent() const;
  void CompleteStep();  // continues with the next step

 private:
  void PlayStep();
  void EnableTarget();
  void ShowStepTexts();
  void PointAtTargets();
  void PlaceTooltip(base::Vec2 target);
  void AnimateFinger(base::Vec2 tapPosition, std::optional<base::Vec2> dropPosition);
  void FinishTutorial();
  void Skip();

  struct Parts {
    base::Ref<ui::LocalizedText> step, text;
    base::Ref<ui::VardButton> skip;
    base::Ref<engine::Node> finger, tooltip, arrow;
    base::Ref<engine::Node> fingerAndTooltip;  // the parent of both
  } _parts;

  base::Ref<GridMathPuzzle> _grid;
  std::function<void()> _onFinish;
  game::TutorialSource _source = game::TutorialSource::Install;
  int _stepIndex = 0;
  core::Stopwatch _openStopwatch;
  core::Stopwatch _stepStopwatch;
  engine::Sequence _sequence;
  ui::Clicks _clicks;
  base::Scope _stepSubscriptions;
};

}  // namespace math
