#include "features/best_scores/screens/best_scores_game_screen_view.h"

#include "core/device/screen_utils.h"
#include "engine/canvas/groups.h"
#include "engine/motion/animate.h"
#include "engine/scene/layout.h"
#include "ui/windows/window_transitions.h"

namespace best_scores {

using engine::FadeTo;
using engine::ScaleTo;

namespace {
constexpr float StandardFadeDuration = 0.3f;
constexpr float StandardScaleDuration = 0.5f;
constexpr float MidAnimation = 1.1f;  // seconds; the popup appears before this time and disappears after it
constexpr float LayoutScaleDuration = 0.45f;
constexpr float LargeCupScale = 1.5f;
constexpr float PopupScaleIn = 0.7f;
constexpr float PopupScaleOut = 0.6f;
constexpr float WidestPopup = 359;
constexpr base::Curve Plain = ui::AnimationCurves::DefaultCurve;
constexpr base::Curve Springy = ui::AnimationCurves::CustomCurve;

engine::OpacityGroup& GroupOf(engine::Node& node) {
  auto* group = node.Get<engine::OpacityGroup>();
  return group ? *group : node.Add<engine::OpacityGroup>();
}
}  // namespace

void BestScoresGameScreenView::Describe(engine::Fields& fields) {
  fields("popup", _popup);
  fields("label", _label);
  fields("confetti", _confetti);
}

void BestScoresGameScreenView::Play(Celebration celebration) {
  Stop();
  _sequence = engine::MakeSequence(*this);
  AddPopup(celebration);
  AddCup(celebration);
  if (celebration.ShowNextTarget)
    AddNextTarget(celebration);
  else
    AddSlideAway(celebration.Target);
  _confetti->CloseAllParticles();
  _confetti->PlayConfetti(_confetti->Length());
  _sequence.OnComplete([this, onComplete = std::move(celebration.OnComplete)] {
    _sequence = {};
    Stop();
    onComplete();
  });
}

void BestScoresGameScreenView::Stop() {
  _sequence.Kill();
  for (const auto& restore : std::exchange(_restorers, {})) restore();
}

void BestScoresGameScreenView::Insert(float time, engine::Tween tween, const base::Curve& curve) {
  _sequence.Insert(time, tween.SetEase(curve));
}

void BestScoresGameScreenView::AddPopup(const Celebration& celebration) {
  engine::Node& popup = _popup->node();
  const base::Rect bar = celebration.Bar.BoundsIn(node());
  const float margins = core::ScreenUtils::IsTablet() ? 0 : 16;
  popup.SetSize(engine::Axis::Horizontal, std::min(bar.width - margins, WidestPopup));
  popup.SetLocalPosition(bar.Center());
  popup.SetScale(PopupScaleIn);
  popup.SetActive(true);
  _popup->SetAlpha(0);
  _label->SetKey(celebration.RecordKey);

  Insert(0, ScaleTo(popup, 1, StandardScaleDuration), Springy);
  Insert(0, FadeTo(*_popup, 1, StandardFadeDuration), Plain);
  Insert(MidAnimation, ScaleTo(popup, PopupScaleOut, StandardScaleDuration), Plain);
  Insert(1.2f, FadeTo(*_popup, 0, 0.4f), Plain);
  _restorers.push_back([&popup] { popup.SetActive(false); });
}

// Shows the large cup and moves it next to the score, where the small cup then replaces it. The small cup's
// node is activated earlier, while the score is invisible, so that the layout already leaves space for it.
void BestScoresGameScreenView::AddCup(const Celebration& celebration) {
  game::GameWindowScoreView& score = celebration.ScoreView;
  engine::Node& cup = score.LargeCup->node();
  cup.SetPosition({});
  cup.SetScale(1);
  cup.SetActive(true);
  score.LargeCup->SetAlpha(0);

  Insert(0, FadeTo(*score.LargeCup, 1, StandardFadeDuration), Plain);
  Insert(0, ScaleTo(cup, LargeCupScale, StandardScaleDuration), Springy);
  Insert(0, FadeTo(*score.Group, 0, StandardFadeDuration), Plain);
  _sequence.InsertCallback(0.31f, [&score, text = celebration.Score] {
    score.Score->SetText(text);
    score.CupImage->node().SetActive(true);
    score.CupImage->SetEnabled(false);
  });
  const auto fly = [&score, &cup](float progress) {
    cup.SetX(progress * score.CupImage->node().BoundsIn(*cup.Parent()).Center().x);
  };
  Insert(MidAnimation, FadeTo(*score.Group, 1, StandardFadeDuration), Plain);
  Insert(MidAnimation, engine::Animate(*this, 0, 1, StandardScaleDuration, fly), Plain);
  Insert(MidAnimation, ScaleTo(cup, 1, StandardScaleDuration), Plain);
  _restorers.push_back([&score, &cup] {
    cup.SetActive(false);
    score.Group->SetAlpha(1);
    score.CupImage->node().SetActive(true);
    score.CupImage->SetEnabled(true);
  });
}

// Fades out a copy of the old score to beat while the new one fades in.
void BestScoresGameScreenView::AddNextTarget(const Celebration& celebration) {
  engine::Node& target = celebration.Target;
  engine::Node& filler = engine::CopyNode(target, target.Parent());
  filler.Get<engine::LayoutElement>()->SetIgnored(true);
  filler.SetAsFirstSibling();  // the bar aligns its last child differently
  celebration.ShowNextTarget();
  GroupOf(target).SetAlpha(0);

  Insert(MidAnimation, FadeTo(GroupOf(filler), 0, StandardFadeDuration), Plain);
  Insert(MidAnimation, FadeTo(GroupOf(target), 1, StandardFadeDuration), Plain);
  _restorers.push_back([&target, &filler] {
    filler.Destroy();
    GroupOf(target).SetAlpha(1);
  });
}

// Removes the score to beat from the bar. The values in the bar share its width according to their weights,
// so the others move apart while this weight shrinks to 0.
void BestScoresGameScreenView::AddSlideAway(engine::Node& target) {
  auto& element = *target.Get<engine::LayoutElement>();
  const base::Vec2 weight = element.Flexible();
  const auto shrink = [&element, weight](float width) { element.SetFlexible({width, weight.y}); };
  Insert(MidAnimation, FadeTo(GroupOf(target), 0, 0.2f), Plain);
  Insert(1.25f, engine::Animate(*this, weight.x, 0, LayoutScaleDuration, shrink), Plain);
  _restorers.push_back([&target, &element, weight] {
    target.SetActive(false);
    element.SetFlexible(weight);
    GroupOf(target).SetAlpha(1);
  });
}

}  // namespace best_scores
