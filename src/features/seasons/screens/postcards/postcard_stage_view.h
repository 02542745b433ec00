// A postcard with the levels of one stage. It is either locked in its envelope, covered by stamps, or
// complete.
#pragma once

#include "engine/canvas/groups.h"
#include "engine/text/text.h"
#include "features/seasons/screens/postcards/postcard_animation.h"
#include "features/seasons/screens/postcards/postcard_level_view.h"
#include "ui/windows/window.h"

namespace seasons {

// Shows how many pieces of a card are uncovered, such as "5 of 9 pieces".
class PostcardStageCounter final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: panel, text, group
  void Activate(int solved, int total);
  void SetActiveState(bool isActive) { _panel->SetActive(isActive); }
  void SetupAlphaToCounter(bool isShown, bool withAnimation);

 private:
  base::Ref<engine::Node> _panel;
  base::Ref<engine::Text> _text;
  base::Ref<engine::OpacityGroup> _group;
  engine::Tween _fade;
};

struct PostcardStage {
  std::vector<LiveOpsLevel> Levels;
  std::string Picture;
};

struct PostcardClickHandlers {
  PostcardLevelView::OnClick OnLevelClick;
  ui::Action OnMissClick;  // called for taps on the card that don't hit a stamp
};

class PostcardStageView final : public engine::Component {
 public:
  enum class StageState { Locked = 0, Playing = 1, Complete = 2 };

  // Fields:
  //
  //   winRoot, picture, grid, counter, group
  //   locked, unlocked: the two sides of the postcard
  //   tile: template of a stamp
  //   animation, missClick: optional
  void Describe(engine::Fields& fields) override;
  void OnDisable() override { StopAnimation(); }

  // Returns the stamp of the first level that isn't complete, or null.
  PostcardLevelView* Initialize(const PostcardStage& stage, int stageNumber, bool isPlaying,
                                const PostcardClickHandlers& clickHandlers);
  void Resize(float cardSize);
  StageState State() const { return _state; }

  // --- called when another card moves to the middle of the pager. `isShown` is true for that card.
  void SetUpAlpha(bool isShown);  // dims the other cards, and ignores taps on them
  void SetupAlphaToCounter(bool isShown, bool withAnimation) {
    _counter->SetupAlphaToCounter(isShown, withAnimation);
  }
  void SetupAnimation(bool isShown);  // plays the picture's animation if the card is complete

  void StartWinAnimation(float delay, ui::Action onFinished);  // the card shrinks and grows again
  // The picture's own animation, if it has one.
  void StartAnimation();
  void StopAnimation();

 private:
  base::Ref<engine::Node> _winAnimationRoot;
  base::Ref<engine::Node> _lockedFace;
  base::Ref<engine::Node> _unlockedFace;
  base::Ref<engine::Image> _picture;
  base::Ref<engine::Grid> _grid;
  engine::Template _tileTemplate;
  base::Ref<PostcardStageCounter> _counter;
  base::Ref<engine::OpacityGroup> _group;
  base::Ref<LiveOpsPostcardAnimationBase> _postcardAnimation;
  base::Ref<engine::Button> _missClickButton;

  std::vector<base::Ref<PostcardLevelView>> _levelViews;
  StageState _state = StageState::Locked;
  engine::Tween _fade;
};

}  // namespace seasons
