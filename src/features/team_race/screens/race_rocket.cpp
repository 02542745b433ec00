/*
 * Draws a team's rocket and can keep it moving. OnCreate() builds one endless sequence from the
 * wings, the window and the fire, within the sizes, offsets and scales below, while Show() picks
 * the pictures of hull and window for a team's colour.
 */
#include "features/team_race/screens/race_rocket.h"

#include "engine/draw/image.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "ui/transitions/window_transitions.h"

namespace team_race {

namespace {
constexpr float RocketAnimDuration = 2;
// Half of RocketAnimDuration, so that the fire's two loops (1 s up, 1 s down) exactly fill one 2 s
// pass of the sequence.
constexpr float FireAnimDuration = 1;
constexpr base::Vec2 WingMinSize{9, 26}, WingMaxSize{12, 29};
constexpr base::Vec2 WindowSizeMin{14.5f, 17}, WindowSizeDefault{17, 17};
constexpr float WingOffset = 1, WindowOffset = 2.5f;
constexpr float FireMinScale = 0.8f, FireMaxScale = 1.15f;

// Reads the rest position once, when called, so the node must not be displaced yet. With a rest x
// of 10 and an offset of 2.5, it moves from 12.5 to 7.5.
engine::Tween SwayHorizontally(engine::Node& node, float offset) {
  const base::Vec2 restPosition = node.Position();
  return engine::MoveTo(node, restPosition - base::Vec2{offset, 0}, RocketAnimDuration)
      .From(restPosition + base::Vec2{offset, 0})
      .SetEase(engine::Ease::InOutCubic);
}

engine::Tween ResizeWing(engine::Node& wing, base::Vec2 from, base::Vec2 to) {
  return engine::SizeTo(wing, to, RocketAnimDuration).From(from).SetEase(engine::Ease::InOutCubic);
}
}  // namespace

void TeamRaceRocket::Describe(engine::Fields& fields) {
  fields("hull", _hull);
  fields("window", _window);
  fields("leftWing", _leftWing);
  fields("rightWing", _rightWing);
  fields("fire", _fire);
  fields("idles", _isAnimated);
}

// Makes the rocket look as if it were rolling around its axis: one wing grows while the other one shrinks,
// and the rocket's window moves sideways.
void TeamRaceRocket::OnCreate() {
  if (!_isAnimated) return;
  using engine::LoopKind;
  constexpr int forever = -1;
  // Every second pass runs backwards, so a full cycle takes 4 s and has no jump. Within a pass the
  // window widens from 14.5 to 17 and narrows again, so it is widest halfway through its sway.
  engine::MakeSequence(*this)
      .Append(ResizeWing(*_leftWing, WingMaxSize, WingMinSize))
      .Join(ResizeWing(*_rightWing, WingMinSize, WingMaxSize))
      .Join(SwayHorizontally(*_leftWing, WingOffset))
      .Join(SwayHorizontally(*_rightWing, WingOffset))
      .Join(SwayHorizontally(_window->node(), WindowOffset))
      .Join(engine::SizeTo(_window->node(), WindowSizeDefault, RocketAnimDuration / 2)
                .From(WindowSizeMin)
                .SetEase(engine::Ease::InCubic)
                .SetLoops(2, LoopKind::BackAndForth))
      .Join(engine::ScaleTo(*_fire, base::Vec2{FireMaxScale, FireMaxScale}, FireAnimDuration)
                .From(base::Vec2{FireMinScale, FireMinScale})
                .SetEase(ui::AnimationCurves::DefaultCurve)
                .SetLoops(2, LoopKind::BackAndForth))
      .SetLoops(forever, LoopKind::BackAndForth);
}

// One index serves both lists, so they must have the same order of colours.
void TeamRaceRocket::Show(const TeamRaceLooks& looks, int colour) {
  ShowPictureAt(*_hull, looks.Rockets, colour);
  ShowPictureAt(*_window, looks.RocketsWindow, colour);
}

}  // namespace team_race
