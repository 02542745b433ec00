#include "features/book/screens/book_flip.h"

#include "engine/motion/animate.h"

namespace book {

using base::Vec2;

namespace {
constexpr float FlipSeconds = 0.9f;
constexpr float ReleaseSeconds = 0.2f;
constexpr float FullShadowFrom = 120;  // the corner's distance from where it rests

void Put(engine::Node& node, Vec2 position, float degrees) {
  node.SetLocalPosition(position);
  node.SetRotation(degrees);
}

// The same for a child of something that was put, as if that stood still.
void PutWithin(engine::Node& child, Vec2 position, float degrees) {
  const engine::Node& parent = *child.Parent();
  const base::Affine toParent =
      base::Affine::Place(parent.LocalPosition(), parent.Rotation(), {1, 1}).Inverse();
  Put(child, toParent.Apply(position), degrees - parent.Rotation());
}
}  // namespace

void EventsBookStoryBookAnimation::Describe(engine::Fields& fields) {
  fields("clip", _clip);
  fields("inside", _inside);
  fields("chapterSide", _chapterSide);
  fields("backSide", _backSide);
  fields("flapShadow", _flapShadow);
  fields("flapShade", _flapShade);
  fields("flapFold", _flapFold);
  fields("bookFold", _bookFold);
}

engine::Sequence EventsBookStoryBookAnimation::CreateFlip(FlipMode mode) {
  engine::Sequence flip = engine::MakeSequence(*this);
  if (_corner) return flip;
  DragPageToPoint(mode, PageCurl(node().Size()).StartOf(mode));
  const auto carry = [this](float x) { UpdateBookToPoint(_curl.PathAt(x)); };
  return flip
      .Append(engine::Animate(*this, _curl.StartOf(mode).x, _curl.EndOf(mode).x, FlipSeconds, carry)
                  .SetEase(engine::Ease::Linear))
      .AppendCallback([this] { ReleasePageWithoutAnimation(); });
}

void EventsBookStoryBookAnimation::DragPageToPoint(FlipMode mode, Vec2 point) {
  _curl = PageCurl(node().Size());
  _mode = mode;
  _corner = point;
  ShowTurning(true);
  ArrangeSides();
  UpdateBookToPoint(point);
}

// Going back, what is still flat is a left page on a left page, and needs no drawing.
void EventsBookStoryBookAnimation::ArrangeSides() {
  const bool isForward = _mode == FlipMode::RightToLeft;
  const Vec2 page = _curl.PageSize();
  const float outer = isForward ? 1 : 0;
  _backSide->SetActive(isForward);
  _chapterSide->SetPivot({0, 0});
  Put(*_chapterSide, {0, -page.y / 2}, 0);
  for (engine::Node* part : {&_flapShadow->node(), &Flap(), _flapShade.Get()}) {
    part->SetAsLastSibling();
    part->SetPivot({1 - outer, 0});
    part->SetSize(page);
  }
  _clip->SetSize({2 * page.x + page.y, 3 * page.y});
  _clip->SetPivot({outer, 0.35f});

  // The dark edge of each shadow is on the fold; one falls on the flap, the other on what it has uncovered.
  const float length = page.x / 2 + page.Length();
  for (engine::Node* shadow : {&_flapFold->node(), &_bookFold->node()}) {
    shadow->SetSize({page.x, length});
    shadow->SetPivot({1, page.x / 2 / length});
    shadow->SetScale({(shadow == &_flapFold->node()) == isForward ? 1.0f : -1.0f, 1});
  }
}

void EventsBookStoryBookAnimation::UpdateBookToPoint(Vec2 point) {
  const Fold fold = _curl.FoldAt(point, _mode);
  if (_corner) _corner = fold.Corner;
  Put(*_clip, fold.Foot, fold.Angle);
  PutWithin(*_inside, {}, 0);
  for (engine::Node* part : {&_flapShadow->node(), &Flap(), _flapShade.Get()})
    Put(*part, fold.Corner, fold.FlapAngle);
  PutWithin(_flapFold->node(), fold.Foot, fold.Angle);
  Put(_bookFold->node(), fold.Foot, fold.Angle);

  // A page that lies has no shadows, so they must not be there when it has landed.
  const float lifted = std::min((fold.Corner - _curl.EdgeBottomLeft()).Length(),
                                (fold.Corner - _curl.EdgeBottomRight()).Length());
  for (engine::OpacityGroup* shadow : {_flapShadow.Get(), _flapFold.Get(), _bookFold.Get()})
    shadow->SetAlpha(std::min(1.0f, lifted / FullShadowFrom));
}

void EventsBookStoryBookAnimation::ShowTurning(bool isTurning) {
  for (engine::Node* part :
       {_chapterSide.Get(), _backSide.Get(), &_flapShadow->node(), _flapShade.Get(), &_bookFold->node()})
    part->SetActive(isTurning);
}

void EventsBookStoryBookAnimation::ReleasePageWithoutAnimation() {
  if (!std::exchange(_corner, std::nullopt)) return;
  ShowTurning(false);
  Flipped.Invoke();
}

void EventsBookStoryBookAnimation::ReleasePageWithAnimation(ui::Action onFinished) {
  if (!_corner) return;
  const Vec2 from = *std::exchange(_corner, std::nullopt);
  const bool isTurned = (from - _curl.EndOf(_mode)).Length() <= (from - _curl.StartOf(_mode)).Length();
  const Vec2 to = isTurned ? _curl.EndOf(_mode) : _curl.StartOf(_mode);
  const auto carry = [this, from, to](float way) { UpdateBookToPoint(base::Lerp(from, to, way)); };
  _release = engine::MakeSequence(*this);
  _release.Append(engine::Animate(*this, 0.0f, 1.0f, ReleaseSeconds, carry).SetEase(engine::Ease::Linear))
      .AppendCallback([this, isTurned, onFinished = std::move(onFinished)] {
        ShowTurning(false);
        if (isTurned) Flipped.Invoke();
        ui::Run(onFinished);
      });
}

}  // namespace book
