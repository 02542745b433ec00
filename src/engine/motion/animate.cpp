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
using Numbers = TweenAction::Numbers;
using base::Colour;

Numbers ToNumbers(Vec2 value) {
  return {value.x, value.y};
}
Numbers ToNumbers(Colour colour) {
  return {colour.r, colour.g, colour.b, colour.a};
}
Vec2 ToPoint(const Numbers& value) {
  return {value[0], value[1]};
}
Colour ToColour(const Numbers& value) {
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
  const float swingCount = static_cast<float>(std::max(vibrato, 1));
  const float completedSwings = std::clamp(progress, 0.0f, 1.0f) * swingCount;
  const float offset =
      std::sin(completedSwings * std::numbers::pi_v<float>) * (1 - std::floor(completedSwings) / swingCount);
  return offset < 0 ? offset * std::clamp(elasticity, 0.0f, 1.0f) : offset;
}
}  // namespace

Tween MoveTo(Node& node, Vec2 position, float seconds) {
  return AddTween(
      node, seconds,
      {[&node] { return ToNumbers(node.Position()); },
       [&node](const Numbers& value, float) { node.SetPosition(ToPoint(value)); }, ToNumbers(position)});
}
Tween MoveXTo(Node& node, float x, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return Numbers{node.Position().x}; },
                   [&node](const Numbers& value, float) { node.SetX(value[0]); },
                   {x}});
}
Tween MoveYTo(Node& node, float y, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return Numbers{node.Position().y}; },
                   [&node](const Numbers& value, float) { node.SetY(value[0]); },
                   {y}});
}

Tween MoveLocalTo(Node& node, Vec2 position, float seconds) {
  return AddTween(
      node, seconds,
      {[&node] { return ToNumbers(node.LocalPosition()); },
       [&node](const Numbers& value, float) { node.SetLocalPosition(ToPoint(value)); }, ToNumbers(position)});
}
Tween MoveLocalXTo(Node& node, float x, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return Numbers{node.LocalPosition().x}; },
                   [&node](const Numbers& value, float) {
                     node.SetLocalPosition({value[0], node.LocalPosition().y});
                   },
                   {x}});
}
Tween MoveLocalYTo(Node& node, float y, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return Numbers{node.LocalPosition().y}; },
                   [&node](const Numbers& value, float) {
                     node.SetLocalPosition({node.LocalPosition().x, value[0]});
                   },
                   {y}});
}
Tween MoveWorldTo(Node& node, Vec2 position, float seconds) {
  return AddTween(
      node, seconds,
      {[&node] { return ToNumbers(node.WorldPosition()); },
       [&node](const Numbers& value, float) { node.SetWorldPosition(ToPoint(value)); }, ToNumbers(position)});
}

Tween JumpTo(Node& node, Vec2 position, float height, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return ToNumbers(node.Position()); },
                   [&node, height](const Numbers& value, float progress) {
                     const float along = std::clamp(progress, 0.0f, 1.0f);
                     node.SetPosition(ToPoint(value) + Vec2{0, height * 4 * along * (1 - along)});
                   },
                   ToNumbers(position)});
}

Tween SizeTo(Node& node, Vec2 size, float seconds) {
  return AddTween(node, seconds,
                  {[&node] { return ToNumbers(node.Size()); },
                   [&node](const Numbers& value, float) { node.SetSize(ToPoint(value)); }, ToNumbers(size)});
}
Tween ScaleTo(Node& node, Vec2 scale, float seconds) {
  return AddTween(
      node, seconds,
      {[&node] { return ToNumbers(node.Scale()); },
       [&node](const Numbers& value, float) { node.SetScale(ToPoint(value)); }, ToNumbers(scale)});
}
Tween ScaleTo(Node& node, float scale, float seconds) {
  return ScaleTo(node, Vec2{scale, scale}, seconds);
}

Tween RotateTo(Node& node, float degrees, float seconds, Turn turn) {
  return AddTween(node, seconds,
                  {[&node, degrees, turn] {
                     const float current = node.Rotation();
                     // Start from an equivalent angle that is at most half a turn away from the target.
                     return Numbers{turn == Turn::ShortWay
                                        ? degrees - std::remainder(degrees - current, 360.0f)
                                        : current};
                   },
                   [&node](const Numbers& value, float) { node.SetRotation(value[0]); },
                   {degrees}});
}

Tween PunchScale(Node& node, Vec2 amount, float seconds, int vibrato, float elasticity) {
  return AddTween(node, seconds,
                  {[&node] { return ToNumbers(node.Scale()); },
                   [&node, amount, vibrato, elasticity](const Numbers& start, float progress) {
                     node.SetScale(ToPoint(start) + amount * Swing(progress, vibrato, elasticity));
                   }})
      .SetRelative()
      .SetEase(Ease::Linear);
}
Tween PunchRotation(Node& node, float degrees, float seconds, int vibrato, float elasticity) {
  return AddTween(node, seconds,
                  {[&node] { return Numbers{node.Rotation()}; },
                   [&node, degrees, vibrato, elasticity](const Numbers& start, float progress) {
                     node.SetRotation(start[0] + degrees * Swing(progress, vibrato, elasticity));
                   }})
      .SetRelative()
      .SetEase(Ease::Linear);
}

// --- graphics

Tween ColourTo(Graphic& graphic, Colour colour, float seconds) {
  return AddTween(
      graphic, seconds,
      {[&graphic] { return ToNumbers(graphic.GetColour()); },
       [&graphic](const Numbers& value, float) { graphic.SetColour(ToColour(value)); }, ToNumbers(colour)});
}

Tween FadeTo(Graphic& graphic, float alpha, float seconds) {
  return AddTween(graphic, seconds,
                  {[&graphic] { return Numbers{graphic.Alpha()}; },
                   [&graphic](const Numbers& value, float) { graphic.SetAlpha(value[0]); },
                   {alpha}});
}

Tween FadeTo(OpacityGroup& group, float alpha, float seconds) {
  return AddTween(group, seconds,
                  {[&group] { return Numbers{group.Alpha()}; },
                   [&group](const Numbers& value, float) { group.SetAlpha(value[0]); },
                   {alpha}});
}

Tween ColourTo(Line& line, Colour beginning, Colour end, float seconds) {
  // A tween stores only four numbers, which isn't enough for two colours. So use only its progress and blend
  // the colours in the callback.
  struct LineColours {
    Colour beginning, end;
  };
  const auto startColours = std::make_shared<LineColours>();
  return AddTween(line, seconds,
                  {[&line, startColours] {
                     *startColours = {line.GetColour(), line.EndColour()};
                     return Numbers{};
                   },
                   [&line, startColours, beginning, end](const Numbers&, float progress) {
                     line.SetColours(base::Lerp(startColours->beginning, beginning, progress),
                                     base::Lerp(startColours->end, end, progress));
                   }});
}

Tween ColourTo(Material& material, std::string name, Colour colour, float seconds) {
  return Engine::Current()
      .GetTweens()
      .Add(seconds,
           {[&material, name] { return ToNumbers(material.GetColour(name)); },
            [&material, name](const Numbers& value, float) { material.SetColour(name, ToColour(value)); },
            ToNumbers(colour)})
      .SetTarget(material);
}

Tween ScrollTo(ScrollView& view, base::Vec2 position, float seconds) {
  return AddTween(view, seconds,
                  {[&view] { return ToNumbers(view.NormalisedPosition()); },
                   [&view](const Numbers& value, float) { view.SetNormalisedPosition(ToPoint(value)); },
                   ToNumbers(position)});
}

// --- other values

Tween Animate(Component& owner, float from, float to, float seconds, std::function<void(float)> set) {
  return AddTween(owner, seconds,
                  {{}, [set = std::move(set)](const Numbers& value, float) { set(value[0]); }, {to}})
      .From(from);
}
Tween Animate(Component& owner, Colour from, Colour to, float seconds, std::function<void(Colour)> set) {
  return AddTween(owner, seconds,
                  {{},
                   [set = std::move(set)](const Numbers& value, float) { set(ToColour(value)); },
                   ToNumbers(to)})
      .From(from);
}
Tween Animate(Component& owner, std::function<float()> get, float to, float seconds,
              std::function<void(float)> set) {
  return AddTween(owner, seconds,
                  {[get = std::move(get)] { return Numbers{get()}; },
                   [set = std::move(set)](const Numbers& value, float) { set(value[0]); },
                   {to}});
}

Sequence MakeSequence(Component& owner) {
  Sequence sequence = owner.engine().GetTweens().AddSequence();
  sequence.SetTarget(owner);
  return sequence;
}

}  // namespace engine
