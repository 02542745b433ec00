#include "features/book/screens/book_flip.h"

#include "engine/motion/animate.h"

namespace book {

using base::Vec2;

namespace {
constexpr float FlipSeconds = 0.9f;
constexpr float ReleaseSeconds = 0.2f;
// The shadows reach their full strength when the page's corner is this far from its resting position.
constexpr float FullShadowDistance = 120;

void SetPositionAndRotation(engine::Node& node, Vec2 position, float degrees) {
  node.SetLocalPosition(position);
  node.SetRotation(degrees);
}

// Places `child` in the coordinates of its grandparent, even if its parent was moved and rotated.
void PlaceIndependentlyOfParent(engine::Node& child, Vec2 position, float degrees) {
  const engine::Node& parent = *child.Parent();
  const base::Affine toParent =
      base::Affine::FromPlacement(parent.LocalPosition(), parent.Rotation(), {1, 1}).Inverse();
  SetPositionAndRotation(child, toParent.Apply(position), degrees - parent.Rotation());
}
}  // namespace

void EventsBookStoryBookAnimation::Describe(engine::Fields& fields) {
  fields("clip", _turningPageMask);
  fields("inside", _maskedContent);
  fields("chapterSide", _chapterSide);
  fields("backSide", _backSide);
  fields("flapShadow", _flapShadow);
  fields("flapShade", _flapMask);
  fields("flapFold", _foldShadowOnFlap);
  fields("bookFold", _foldShadowOnBook);
}

engine::Sequence EventsBookStoryBookAnimation::CreateFlip(FlipMode mode) {
  engine::Sequence animation = engine::MakeSequence(*this);
  if (_turningCorner) return animation;
  const PageCurl curl(node().Size());
  const Vec2 startCorner = curl.GetStartCorner(mode), endCorner = curl.GetEndCorner(mode);
  DragPageToPoint(mode, startCorner);
  const auto moveCorner = [this, curl](float x) { FoldPageTo(curl.GetCornerPathPoint(x)); };
  return animation
      .Append(engine::Animate(*this, startCorner.x, endCorner.x, FlipSeconds, moveCorner)
                  .SetEase(engine::Ease::Linear))
      .AppendCallback([this] { ReleasePageWithoutAnimation(); });
}

void EventsBookStoryBookAnimation::DragPageToPoint(FlipMode mode, Vec2 point) {
  _curl = PageCurl(node().Size());
  _mode = mode;
  _turningCorner = point;
  ShowTurningPage(true);
  ArrangePageNodes();
  FoldPageTo(point);
}

// When a page is turned back, its flat part isn't drawn, because an identical left page lies directly below
// it.
void EventsBookStoryBookAnimation::ArrangePageNodes() {
  const bool isTurningForward = _mode == FlipMode::RightToLeft;
  const Vec2 page = _curl.PageSize();
  const float outerPivotX = isTurningForward ? 1 : 0;
  _backSide->SetActive(isTurningForward);
  _chapterSide->SetPivot({0, 0});
  SetPositionAndRotation(*_chapterSide, {0, -page.y / 2}, 0);
  for (engine::Node* part : FlapParts()) {
    part->SetAsLastSibling();
    part->SetPivot({1 - outerPivotX, 0});
    part->SetSize(page);
  }
  ArrangeMask(outerPivotX);
  ArrangeFoldShadows(isTurningForward);
}

// The mask lies beside the fold and turns with it, so it must be larger than the page to cover it at any
// angle.
void EventsBookStoryBookAnimation::ArrangeMask(float outerPivotX) {
  const Vec2 page = _curl.PageSize();
  const Vec2 sizeCoveringPageAtAnyAngle{2 * page.x + page.y, 3 * page.y};
  constexpr float fractionBelowFold = 0.35f;
  _turningPageMask->SetSize(sizeCoveringPageAtAnyAngle);
  _turningPageMask->SetPivot({outerPivotX, fractionBelowFold});
}

// The fold casts two shadows: one on the folded part of the page (the flap), and one on the area that it has
// uncovered. Both are darkest at the fold.
void EventsBookStoryBookAnimation::ArrangeFoldShadows(bool isTurningForward) {
  const Vec2 page = _curl.PageSize();
  const float overhangForTiltedFold = page.x / 2, longestFold = page.Length();
  const float length = overhangForTiltedFold + longestFold;
  const auto arrange = [&](engine::Node& shadow, bool isMirrored) {
    shadow.SetSize({page.x, length});
    shadow.SetPivot({1, overhangForTiltedFold / length});
    shadow.SetScale({isMirrored ? -1.0f : 1.0f, 1});
  };
  arrange(_foldShadowOnFlap->node(), !isTurningForward);
  arrange(_foldShadowOnBook->node(), isTurningForward);
}

void EventsBookStoryBookAnimation::FoldPageTo(Vec2 point) {
  const Fold fold = _curl.CalculateFold(point, _mode);
  if (_turningCorner) _turningCorner = fold.Corner;
  SetPositionAndRotation(*_turningPageMask, fold.BottomPoint, fold.Angle);
  constexpr Vec2 originalPosition{};
  PlaceIndependentlyOfParent(*_maskedContent, originalPosition, 0);
  for (engine::Node* part : FlapParts()) SetPositionAndRotation(*part, fold.Corner, fold.FlapAngle);
  PlaceIndependentlyOfParent(_foldShadowOnFlap->node(), fold.BottomPoint, fold.Angle);
  SetPositionAndRotation(_foldShadowOnBook->node(), fold.BottomPoint, fold.Angle);
  UpdateShadowStrength(fold.Corner);
}

// The shadows fade out near the resting position, so that they don't disappear suddenly at the end.
void EventsBookStoryBookAnimation::UpdateShadowStrength(Vec2 corner) {
  const float distanceToRest =
      std::min((corner - _curl.EdgeBottomLeft()).Length(), (corner - _curl.EdgeBottomRight()).Length());
  for (engine::OpacityGroup* shadow : {_flapShadow.Get(), _foldShadowOnFlap.Get(), _foldShadowOnBook.Get()})
    shadow->SetAlpha(std::min(1.0f, distanceToRest / FullShadowDistance));
}

void EventsBookStoryBookAnimation::ShowTurningPage(bool isTurning) {
  for (engine::Node* part : {_chapterSide.Get(), _backSide.Get(), &_flapShadow->node(), _flapMask.Get(),
                             &_foldShadowOnBook->node()})
    part->SetActive(isTurning);
}

void EventsBookStoryBookAnimation::ReleasePageWithoutAnimation() {
  if (!_turningCorner) return;
  _turningCorner.reset();
  ShowTurningPage(false);
  Flipped.Invoke();
}

void EventsBookStoryBookAnimation::ReleasePageWithAnimation(ui::Action onFinished) {
  if (!_turningCorner) return;
  const Vec2 releasePoint = *_turningCorner;
  _turningCorner.reset();
  const bool fallsToEndSide = (releasePoint - _curl.GetEndCorner(_mode)).Length() <=
                              (releasePoint - _curl.GetStartCorner(_mode)).Length();
  const Vec2 targetPoint = fallsToEndSide ? _curl.GetEndCorner(_mode) : _curl.GetStartCorner(_mode);
  const auto moveCorner = [this, releasePoint, targetPoint](float progress) {
    FoldPageTo(base::Lerp(releasePoint, targetPoint, progress));
  };
  _releaseAnimation = engine::MakeSequence(*this);
  _releaseAnimation
      .Append(engine::Animate(*this, 0.0f, 1.0f, ReleaseSeconds, moveCorner).SetEase(engine::Ease::Linear))
      .AppendCallback([this, fallsToEndSide, onFinished = std::move(onFinished)] {
        ShowTurningPage(false);
        if (fallsToEndSide) Flipped.Invoke();
        ui::Run(onFinished);
      });
}

}  // namespace book
