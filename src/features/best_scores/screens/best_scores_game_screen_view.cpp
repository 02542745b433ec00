/*
 * Plays the celebration of a new record over the game screen. Play builds a single sequence in
 * which the popup, the cup and the score to beat share one timeline, and starts the confetti
 * beside it. Each part that changes nodes also adds a clean-up action that puts them into their
 * final state. Stop runs these actions both when the sequence completes and when it is cut short,
 * so a new step that changes a node needs its own action. The nodes passed in must stay alive
 * until then.
 */
#include "features/best_scores/screens/best_scores_game_screen_view.h"

#include "core/device/screen_utils.h"
#include "engine/canvas/groups.h"
#include "engine/motion/animate.h"
#include "engine/scene/layout.h"
#include "ui/transitions/window_transitions.h"

namespace best_scores {

using engine::FadeTo;
using engine::ScaleTo;

namespace {
// Names ending in Time are seconds from the start of the sequence, and names ending in Duration
// are lengths in seconds.
constexpr float StandardFadeDuration = 0.3f;
constexpr float StandardScaleDuration = 0.5f;
constexpr float PopupHideTime = 1.1f;  // seconds until the popup disappears
// The fade ends at 1.2 + 0.4 = 1.6 s, together with the shrinking that starts at 1.1 s and takes
// 0.5 s.
constexpr float PopupFadeOutTime = 1.2f;
constexpr float PopupFadeOutDuration = 0.4f;
// Just after the old score has faded out at 0.3 s, so the change of text isn't seen.
constexpr float ScoreInvisibleTime = 0.31f;
constexpr float TargetFadeDuration = 0.2f;
// Starts 0.05 s before the label's fade ends at 1.1 + 0.2 = 1.3 s. The shrinking ends at 1.7 s,
// later than the other tweens.
constexpr float TargetShrinkTime = 1.25f;
constexpr float LayoutScaleDuration = 0.45f;
constexpr float LargeCupScale = 1.5f;
constexpr float PopupStartScale = 0.7f;
constexpr float PopupEndScale = 0.6f;
constexpr float MaximumPopupWidth = 359;
constexpr base::Curve NormalCurve = ui::AnimationCurves::DefaultCurve;
constexpr base::Curve OvershootingCurve = ui::AnimationCurves::CustomCurve;

// Adds the group on first use, so labels can be faded even if their layout has none.
engine::OpacityGroup& GetOpacityGroup(engine::Node& node) {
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
  // Cleans up after a celebration that is still running, before its nodes are used again.
  Stop();
  _sequence = engine::MakeSequence(*this);
  AddPopup(celebration);
  AddCup(celebration);
  // Without this function there is no further score to beat, so the label is removed instead.
  if (celebration.ShowNextTarget)
    AddCrossFadeToNextTarget(celebration);
  else
    AddTargetRemoval(celebration.TargetLabel);
  _confetti->CloseAllParticles();
  _confetti->PlayConfetti(_confetti->Length());
  _sequence.OnComplete([this, onComplete = std::move(celebration.OnComplete)] {
    // Letting go of the sequence first keeps Stop from killing it inside its own completion
    // callback. The clean-up precedes `onComplete`, so the caller finds the nodes restored.
    _sequence = {};
    Stop();
    onComplete();
  });
}

void BestScoresGameScreenView::Stop() {
  _sequence.Kill();
  // The list is emptied before the actions run, so each action runs only once even if Stop is
  // called again.
  for (const auto& cleanUp : std::exchange(_cleanUpActions, {})) cleanUp();
}

void BestScoresGameScreenView::InsertTween(float time, engine::Tween tween, const base::Curve& curve) {
  _sequence.Insert(time, tween.SetEase(curve));
}

void BestScoresGameScreenView::AddPopup(const Celebration& celebration) {
  engine::Node& popup = _popup->node();
  const base::Rect barBounds = celebration.Bar.BoundsIn(node());
  const float margins = core::ScreenUtils::IsTablet() ? 0 : 16;
  // On a phone, a bar 360 wide gives a popup of 344, while a bar 400 wide would give 384 and is
  // limited to 359.
  popup.SetSize(engine::Axis::Horizontal, std::min(barBounds.width - margins, MaximumPopupWidth));
  popup.SetLocalPosition(barBounds.Center());
  popup.SetScale(PopupStartScale);
  popup.SetActive(true);
  _popup->SetAlpha(0);
  _label->SetKey(celebration.RecordKey);

  InsertTween(0, ScaleTo(popup, 1, StandardScaleDuration), OvershootingCurve);
  InsertTween(0, FadeTo(*_popup, 1, StandardFadeDuration), NormalCurve);
  InsertTween(PopupHideTime, ScaleTo(popup, PopupEndScale, StandardScaleDuration), NormalCurve);
  InsertTween(PopupFadeOutTime, FadeTo(*_popup, 0, PopupFadeOutDuration), NormalCurve);
  _cleanUpActions.push_back([&popup] { popup.SetActive(false); });
}

// Shows a large cup that moves next to the score and is then replaced by a small one.
void BestScoresGameScreenView::AddCup(const Celebration& celebration) {
  game::GameWindowScoreView& score = celebration.ScoreView;
  engine::Node& cup = score.LargeCup->node();
  cup.SetPosition({});
  cup.SetScale(1);
  cup.SetActive(true);
  score.LargeCup->SetAlpha(0);

  InsertTween(0, FadeTo(*score.LargeCup, 1, StandardFadeDuration), NormalCurve);
  InsertTween(0, ScaleTo(cup, LargeCupScale, StandardScaleDuration), OvershootingCurve);
  InsertTween(0, FadeTo(*score.Group, 0, StandardFadeDuration), NormalCurve);
  // The text is copied because `celebration` no longer exists when this callback runs.
  _sequence.InsertCallback(ScoreInvisibleTime, [&score, text = celebration.Score] {
    score.Score->SetText(text);
    score.CupImage->node().SetActive(true);
    // The small cup's node is active so that its position can be measured, but its image stays off
    // while the large cup is visible.
    score.CupImage->SetEnabled(false);
  });
  const auto moveToSmallCup = [&score, &cup](float progress) {
    // The target is measured at every step, because it can shift while the layout changes. If the
    // small cup is at x = 80, the large one is at 40 when progress is 0.5.
    const float smallCupX = score.CupImage->node().BoundsIn(*cup.Parent()).Center().x;
    cup.SetX(progress * smallCupX);
  };
  InsertTween(PopupHideTime, FadeTo(*score.Group, 1, StandardFadeDuration), NormalCurve);
  InsertTween(PopupHideTime, engine::Animate(*this, 0, 1, StandardScaleDuration, moveToSmallCup),
              NormalCurve);
  InsertTween(PopupHideTime, ScaleTo(cup, 1, StandardScaleDuration), NormalCurve);
  // Swaps the two cups in one step, so that there is neither a gap nor a double image. Restoring
  // the opacity matters if the celebration stops while the score is faded out.
  _cleanUpActions.push_back([&score, &cup] {
    cup.SetActive(false);
    score.Group->SetAlpha(1);
    score.CupImage->node().SetActive(true);
    score.CupImage->SetEnabled(true);
  });
}

void BestScoresGameScreenView::AddCrossFadeToNextTarget(const Celebration& celebration) {
  engine::Node& label = celebration.TargetLabel;
  // The copy must be made before ShowNextTarget changes the label, as it keeps the old text on
  // screen until the cross-fade at 1.1 s.
  engine::Node& oldLabel = engine::CopyNode(label, label.Parent());
  // Otherwise the copy would take up space in the bar beside the real label.
  oldLabel.Get<engine::LayoutElement>()->SetIgnored(true);
  oldLabel.SetAsFirstSibling();  // the bar aligns its last child differently
  celebration.ShowNextTarget();
  GetOpacityGroup(label).SetAlpha(0);

  InsertTween(PopupHideTime, FadeTo(GetOpacityGroup(oldLabel), 0, StandardFadeDuration), NormalCurve);
  InsertTween(PopupHideTime, FadeTo(GetOpacityGroup(label), 1, StandardFadeDuration), NormalCurve);
  _cleanUpActions.push_back([&label, &oldLabel] {
    oldLabel.Destroy();
    GetOpacityGroup(label).SetAlpha(1);
  });
}

// Fades out the score to beat, then shrinks its width to 0, so that the other labels move smoothly.
void BestScoresGameScreenView::AddTargetRemoval(engine::Node& targetLabel) {
  auto& layoutElement = *targetLabel.Get<engine::LayoutElement>();
  const base::Vec2 originalWeight = layoutElement.Flexible();
  const base::Vec2 originalSize = layoutElement.Preferred();
  // The width that the label really requests is the starting point, since the preferred size
  // stored in its layout element may differ from it.
  const float textWidth = engine::RequestedSizeOf(targetLabel, engine::Axis::Horizontal).preferred;
  const auto setWidth = [&layoutElement, originalWeight, originalSize, textWidth](float fraction) {
    // Both values must shrink, because a remaining flexible weight could still give the label
    // spare width. With a weight of 1 and a text width of 80, a fraction of 0.5 gives 0.5 and 40.
    // The vertical values stay unchanged.
    layoutElement.SetFlexible({originalWeight.x * fraction, originalWeight.y});
    layoutElement.SetPreferred({textWidth * fraction, originalSize.y});
  };
  InsertTween(PopupHideTime, FadeTo(GetOpacityGroup(targetLabel), 0, TargetFadeDuration), NormalCurve);
  InsertTween(TargetShrinkTime, engine::Animate(*this, 1, 0, LayoutScaleDuration, setWidth), NormalCurve);
  // Deactivate the label first, so that it doesn't reappear when its width and opacity are restored.
  _cleanUpActions.push_back([&targetLabel, &layoutElement, originalWeight, originalSize] {
    targetLabel.SetActive(false);
    // Undoes the shrinking, so the label has its normal width when it is activated again.
    layoutElement.SetFlexible(originalWeight);
    layoutElement.SetPreferred(originalSize);
    GetOpacityGroup(targetLabel).SetAlpha(1);
  });
}

}  // namespace best_scores
