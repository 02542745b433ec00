/*
 * Plays an endless demonstration of a tap: the hand fades in, visits its positions in order,
 * presses while the cell lights up, and fades out with it. The layout's fields supply the
 * positions, durations and easing. OnEnable() builds the sequence anew each time and OnDisable()
 * kills it.
 */
#include "features/seasons/screens/popups/tutorial_hand.h"

#include "engine/motion/animate.h"
#include "features/seasons/screens/live_ops_localization.h"

namespace seasons {

void LiveOpsTutorialPostcardStep1::Describe(engine::Fields& fields) {
  fields("hand", _hand);
  fields("cell", _cell);
  fields("position0", _handPositions[0]);
  fields("position1", _handPositions[1]);
  fields("position2", _handPositions[2]);
  fields("position3", _handPositions[3]);
  fields("handScale", _handScale);
  fields("fixHandOnArabic", _fixHandOnArabic);
  fields("ease", _ease);
  fields("fadeOn", _seconds.fadeOn);
  fields("move", _seconds.move);
  fields("scaleClick", _seconds.scaleClick);
  fields("cellFadeOn", _seconds.cellFadeOn);
  fields("cellDelay", _seconds.cellDelay);
  fields("fadeOff", _seconds.fadeOff);
}

void LiveOpsTutorialPostcardStep1::OnEnable() {
  using engine::FadeTo, engine::ScaleTo;
  // Mirroring is a negative x scale. The pressed scale is a product, so it keeps the sign: (-1, 1)
  // * 0.825 gives (-0.825, 0.825), and the hand doesn't flip while it presses.
  const bool isMirrored = _fixHandOnArabic && LiveOpsLocalization::IsArabic();
  const base::Vec2 normalScale{isMirrored ? -1.0f : 1.0f, 1};
  const base::Vec2 pressedScale = normalScale * _handScale;
  engine::Node& hand = _hand->node();
  // OnDisable() can kill the sequence halfway, so the scale, position and transparency are set
  // again before a new one starts.
  hand.SetScale(normalScale);
  hand.SetPosition(_handPositions[0]);
  _hand->SetColour(base::Colour::White().WithAlpha(0));
  _cell->SetColour(base::Colour::White().WithAlpha(0));

  _animation = engine::MakeSequence(*this);
  _animation.Append(FadeTo(*_hand, 1, _seconds.fadeOn).SetEase(_ease));
  // The first position is skipped because the hand already stands there.
  for (const base::Vec2 position : std::span(_handPositions).subspan(1))
    _animation.Append(engine::MoveTo(hand, position, _seconds.move).SetEase(_ease));
  // Join() runs a step alongside the one appended before it. By default the cell waits 0.2 s and
  // fades in for 0.1 s, so it is fully visible just as the 0.3 s press ends. Both images are
  // transparent at the end of a loop, which hides the hand's jump back to the start.
  _animation.Append(ScaleTo(hand, pressedScale, _seconds.scaleClick).SetEase(_ease))
      .Join(FadeTo(*_cell, 1, _seconds.cellFadeOn).SetDelay(_seconds.cellDelay).SetEase(_ease))
      .Append(ScaleTo(hand, normalScale, _seconds.scaleClick).SetEase(_ease))
      .Append(FadeTo(*_hand, 0, _seconds.fadeOff).SetEase(_ease))
      .Join(FadeTo(*_cell, 0, _seconds.fadeOff).SetEase(_ease))
      .SetLoops(-1);
}

}  // namespace seasons
