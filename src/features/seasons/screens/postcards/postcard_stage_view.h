// One postcard, which is one stage: still in its envelope, under the stamps of its levels, or uncovered.
#pragma once

#include "engine/canvas/groups.h"
#include "engine/text/text.h"
#include "features/seasons/screens/postcards/postcard_animation.h"
#include "features/seasons/screens/postcards/postcard_level_view.h"
#include "ui/windows/window.h"

namespace seasons {

// "5 of 9 pieces", above its card.
class PostcardStageCounter final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // panel, text, group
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

struct PostcardTaps {
  PostcardLevelView::OnClick OnLevelClick;
  ui::Action OnMissClick;  // on the card, beside its stamps
};

class PostcardStageView final : public engine::Component {
 public:
  enum class StageState { Locked = 0, Playing = 1, Complete = 2 };

  // winRoot, locked and unlocked (its two faces), picture, grid, tile (a template), counter, group; animation
  // and missClick, which may be left out
  void Describe(engine::Fields& fields) override;
  void OnDisable() override { StopAnimation(); }

  // Answers its first stamp that is still on it, or none.
  PostcardLevelView* Initialize(const PostcardStage& stage, int stageNumber, bool isPlaying,
                                const PostcardTaps& taps);
  void Resize(float cardSize);
  StageState State() const { return _state; }

  // Whether it is the card in the middle.
  void SetUpAlpha(bool isShown);
  void SetupAlphaToCounter(bool isShown, bool withAnimation) {
    _counter->SetupAlphaToCounter(isShown, withAnimation);
  }
  void SetupAnimation(bool isShown);

  void StartWinAnimation(float delay, ui::Action onFinished);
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
