#include "engine/motion/animate.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/canvas/canvas.h"
#include "engine/controls/scroll_view.h"
#include "engine/draw/line.h"
#include "engine/engine.h"

namespace engine {

namespace {
using Figures = TweenAction::Figures;
using base::Colour;

Figures ToFigures(Vec2 value) {
  return {value.x, value.y};
}
Figures ToFigures(Colour colour) {
  return {colour.r, colour.g, colour.b, colour.a};
}
Vec2 ToPoint(const Figures& value) {
  return {value[0], value[1]};
}
Colour ToColour(const Figures& value) {
  return {value[0], value[1], value[2], value[3]};
}

Tween AddTween(Node& node, float seconds, TweenAction action) {
  return node.engine().GetTweens().Add(seconds, std::move(action)).SetTarget(node);
}
Tween AddTween(Component& owner, float seconds, TweenAction action) {
  return owner.engine().GetTweens().Add(seconds, std::move(action)).SetTarget(owner);
}

// Returns the current strength of a swinging animation, which is 0 at the start and at the end. Each swing is
// smaller than the previous one, and every second one goes to the opposite side.
float Swing(float progress, int vibrato, float elasticity) {
  const float swings = static_cast<float>(std::max(vibrato, 1));
  const float done = std::clamp(progress, 0.0f, 1.0f) * swings;
  const float side = std::sin(done * std::numbers::pi_v<float>) * (1 - std::floor(done) / swings);
  return side < 0 ? side * std::clamp(elasticity, 0.0f, 1.0f) : side;
}
}  // namespace

Tween MoveTo(Node& node, Vec2 position, float seconds) {
  return AddTween(
      node, seconds,
      {[&node] { return ToFigures(node.Position()); },
       [&node](const Figures& value, float) { node.SetPosition(ToPoint(value)); }, ToFigures(position)});
}
Tween MoveXTo(Node& node, float x, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return Figures{node.Position().x}; },
                   [&node](const Figures& value, float) { node.SetX(value[0]); },
                   {x}});
}
Tween MoveYTo(Node& node, float y, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return Figures{node.Position().y}; },
                   [&node](const Figures& value, float) { node.SetY(value[0]); },
                   {y}});
}

Tween MoveLocalTo(Node& node, Vec2 position, float seconds) {
  return AddTween(
      node, seconds,
      {[&node] { return ToFigures(node.LocalPosition()); },
       [&node](const Figures& value, float) { node.SetLocalPosition(ToPoint(value)); }, ToFigures(position)});
}
Tween MoveLocalXTo(Node& node, float x, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return Figures{node.LocalPosition().x}; },
                   [&node](const Figures& value, float) {
                     node.SetLocalPosition({value[0], node.LocalPosition().y});
                   },
                   {x}});
}
Tween MoveLocalYTo(Node& node, float y, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return Figures{node.LocalPosition().y}; },
                   [&node](const Figures& value, float) {
                     node.SetLocalPosition({node.LocalPosition().x, value[0]});
                   },
                   {y}});
}
Tween MoveWorldTo(Node& node, Vec2 position, float seconds) {
  return AddTween(
      node, seconds,
      {[&node] { return ToFigures(node.WorldPosition()); },
       [&node](const Figures& value, float) { node.SetWorldPosition(ToPoint(value)); }, ToFigures(position)});
}

Tween JumpTo(Node& node, Vec2 position, float height, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return ToFigures(node.Position()); },
                   [&node, height](const Figures& value, float progress) {
                     const float along = std::clamp(progress, 0.0f, 1.0f);
                     node.SetPosition(ToPoint(value) + Vec2{0, height * 4 * along * (1 - along)});
                   },
                   ToFigures(position)});
}

Tween SizeTo(Node& node, Vec2 size, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return ToFigures(node.Size()); },
                   [&node](const Figures& value, float) { node.SetSize(ToPoint(value)); }, ToFigures(size)});
}
Tween ScaleTo(Node& node, Vec2 scale, float seconds) {
  return AddTween(
      node, seconds,
      {[&node] { return ToFigures(node.Scale()); },
       [&node](const Figures& value, float) { node.SetScale(ToPoint(value)); }, ToFigures(scale)});
}
Tween ScaleTo(Node& node, float scale, float seconds) {
  return ScaleTo(node, Vec2{scale, scale}, seconds);
}

Tween RotateTo(Node& node, float degrees, float seconds, Turn turn) {
  return AddTween(node, seconds,
                  {[&node, degrees, turn] {
                     const float current = node.Rotation();
                     // Start from an equivalent angle that is at most half a turn away from the target.
                     return Figures{turn == Turn::ShortWay
                                        ? degrees - std::remainder(degrees - current, 360.0f)
                                        : current};
                   },
                   [&node](const Figures& value, float) { node.SetRotation(value[0]); },
                   {degrees}});
}

Tween PunchScale(Node& node, Vec2 by, float seconds, int vibrato, float elasticity) {
  return AddTween(node, seconds,
                  {[&node] { return ToFigures(node.Scale()); },
                   [&node, by, vibrato, elasticity](const Figures& start, float progress) {
                     node.SetScale(ToPoint(start) + by * Swing(progress, vibrato, elasticity));
                   }})
      .SetRelative()
      .SetEase(Ease::Linear);
}
Tween PunchRotation(Node& node, float degrees, float seconds, int vibrato, float elasticity) {
  return AddTween(node, seconds,
                  {[&node] { return Figures{node.Rotation()}; },
                   [&node, degrees, vibrato, elasticity](const Figures& start, float progress) {
                     node.SetRotation(start[0] + degrees * Swing(progress, vibrato, elasticity));
                   }})
      .SetRelative()
      .SetEase(Ease::Linear);
}

// --- graphics

Tween ColourTo(Graphic& graphic, Colour colour, float seconds) {
  return AddTween(
      graphic, seconds,
      {[&graphic] { return ToFigures(graphic.GetColour()); },
       [&graphic](const Figures& value, float) { graphic.SetColour(ToColour(value)); }, ToFigures(colour)});
}

Tween FadeTo(Graphic& graphic, float alpha, float seconds) {
  return AddTween(graphic, seconds,
                  {[&graphic] { return Figures{graphic.Alpha()}; },
                   [&graphic](const Figures& value, float) { graphic.SetAlpha(value[0]); },
                   {alpha}});
}

Tween FadeTo(OpacityGroup& group, float alpha, float seconds) {
  return AddTween(group, seconds,
                  {[&group] { return Figures{group.Alpha()}; },
                   [&group](const Figures& value, float) { group.SetAlpha(value[0]); },
                   {alpha}});
}

Tween ColourTo(Line& line, Colour from, Colour to, float seconds) {
  // A tween stores only four numbers, which isn't enough for two colours. So use only its progress and blend
  // the colours in the callback.
  struct Ends {
    Colour from, to;
  };
  const auto start = std::make_shared<Ends>();
  return AddTween(line, seconds,
                  {[&line, start] {
                     *start = {line.GetColour(), line.ColourTo()};
                     return Figures{};
                   },
                   [&line, start, from, to](const Figures&, float progress) {
                     line.SetColours(base::Lerp(start->from, from, progress),
                                     base::Lerp(start->to, to, progress));
                   }});
}

Tween ColourTo(Material& material, std::string name, Colour colour, float seconds) {
  return Engine::Current()
      .GetTweens()
      .Add(seconds,
           {[&material, name] { return ToFigures(material.GetColour(name)); },
            [&material, name](const Figures& value, float) { material.SetColour(name, ToColour(value)); },
            ToFigures(colour)})
      .SetTarget(material);
}

Tween ScrollTo(ScrollView& view, base::Vec2 position, float seconds) {
  return AddTween(view, seconds,
                  {[&view] { return ToFigures(view.NormalisedPosition()); },
                   [&view](const Figures& value, float) { view.SetNormalisedPosition(ToPoint(value)); },
                   ToFigures(position)});
}

// --- other values

Tween Animate(Component& owner, float from, float to, float seconds, std::function<void(float)> set) {
  return AddTween(owner, seconds,
                  {{}, [set = std::move(set)](const Figures& value, float) { set(value[0]); }, {to}})
      .From(from);
}
Tween Animate(Component& owner, Colour from, Colour to, float seconds, std::function<void(Colour)> set) {
  return AddTween(owner, seconds,
                  {{},
                   [set = std::move(set)](const Figures& value, float) { set(ToColour(value)); },
                   ToFigures(to)})
      .From(from);
}
Tween Animate(Component& owner, std::function<float()> get, float to, float seconds,
              std::function<void(float)> set) {
  return AddTween(owner, seconds,
                  {[get = std::move(get)] { return Figures{get()}; },
                   [set = std::move(set)](const Figures& value, float) { set(value[0]); },
                   {to}});
}

Sequence MakeSequence(Component& owner) {
  Sequence sequence = owner.engine().GetTweens().AddSequence();
  sequence.SetTarget(owner);
  return sequence;
}

}  // namespace engine
