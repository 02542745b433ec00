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

Figures Write(Vec2 value) {
  return {value.x, value.y};
}
Figures Write(Colour colour) {
  return {colour.r, colour.g, colour.b, colour.a};
}
Vec2 Point(const Figures& value) {
  return {value[0], value[1]};
}
Colour ColourOf(const Figures& value) {
  return {value[0], value[1], value[2], value[3]};
}

Tween Run(Node& node, float seconds, TweenAction action) {
  return node.engine().GetTweens().Add(seconds, std::move(action)).SetTarget(node);
}
Tween Run(Component& owner, float seconds, TweenAction action) {
  return owner.engine().GetTweens().Add(seconds, std::move(action)).SetTarget(owner);
}

// 0 at both ends; each swing is smaller than the one before, and every second one goes to the other side.
float Swing(float way, int vibrato, float elasticity) {
  const float swings = static_cast<float>(std::max(vibrato, 1));
  const float done = std::clamp(way, 0.0f, 1.0f) * swings;
  const float side = std::sin(done * std::numbers::pi_v<float>) * (1 - std::floor(done) / swings);
  return side < 0 ? side * std::clamp(elasticity, 0.0f, 1.0f) : side;
}
}  // namespace

Tween MoveTo(Node& node, Vec2 position, float seconds) {
  return Run(node, seconds,
             {[&node] { return Write(node.Position()); },
              [&node](const Figures& value, float) { node.SetPosition(Point(value)); }, Write(position)});
}
Tween MoveXTo(Node& node, float x, float seconds) {
  return Run(node, seconds,
             {[&node] { return Figures{node.Position().x}; },
              [&node](const Figures& value, float) { node.SetX(value[0]); },
              {x}});
}
Tween MoveYTo(Node& node, float y, float seconds) {
  return Run(node, seconds,
             {[&node] { return Figures{node.Position().y}; },
              [&node](const Figures& value, float) { node.SetY(value[0]); },
              {y}});
}

Tween MoveLocalTo(Node& node, Vec2 position, float seconds) {
  return Run(
      node, seconds,
      {[&node] { return Write(node.LocalPosition()); },
       [&node](const Figures& value, float) { node.SetLocalPosition(Point(value)); }, Write(position)});
}
Tween MoveLocalXTo(Node& node, float x, float seconds) {
  return Run(node, seconds,
             {[&node] { return Figures{node.LocalPosition().x}; },
              [&node](const Figures& value, float) {
                node.SetLocalPosition({value[0], node.LocalPosition().y});
              },
              {x}});
}
Tween MoveLocalYTo(Node& node, float y, float seconds) {
  return Run(node, seconds,
             {[&node] { return Figures{node.LocalPosition().y}; },
              [&node](const Figures& value, float) {
                node.SetLocalPosition({node.LocalPosition().x, value[0]});
              },
              {y}});
}
Tween MoveWorldTo(Node& node, Vec2 position, float seconds) {
  return Run(
      node, seconds,
      {[&node] { return Write(node.WorldPosition()); },
       [&node](const Figures& value, float) { node.SetWorldPosition(Point(value)); }, Write(position)});
}

Tween JumpTo(Node& node, Vec2 position, float height, float seconds) {
  return Run(node, seconds,
             {[&node] { return Write(node.Position()); },
              [&node, height](const Figures& value, float way) {
                const float along = std::clamp(way, 0.0f, 1.0f);
                node.SetPosition(Point(value) + Vec2{0, height * 4 * along * (1 - along)});
              },
              Write(position)});
}

Tween SizeTo(Node& node, Vec2 size, float seconds) {
  return Run(node, seconds,
             {[&node] { return Write(node.Size()); },
              [&node](const Figures& value, float) { node.SetSize(Point(value)); }, Write(size)});
}
Tween ScaleTo(Node& node, Vec2 scale, float seconds) {
  return Run(node, seconds,
             {[&node] { return Write(node.Scale()); },
              [&node](const Figures& value, float) { node.SetScale(Point(value)); }, Write(scale)});
}
Tween ScaleTo(Node& node, float scale, float seconds) {
  return ScaleTo(node, Vec2{scale, scale}, seconds);
}

Tween RotateTo(Node& node, float degrees, float seconds, Turn turn) {
  return Run(node, seconds,
             {[&node, degrees, turn] {
                const float present = node.Rotation();
                // The same direction as now, counted so that the end is at most half a turn away.
                return Figures{turn == Turn::ShortWay ? degrees - std::remainder(degrees - present, 360.0f)
                                                      : present};
              },
              [&node](const Figures& value, float) { node.SetRotation(value[0]); },
              {degrees}});
}

Tween PunchScale(Node& node, Vec2 by, float seconds, int vibrato, float elasticity) {
  return Run(node, seconds,
             {[&node] { return Write(node.Scale()); },
              [&node, by, vibrato, elasticity](const Figures& start, float way) {
                node.SetScale(Point(start) + by * Swing(way, vibrato, elasticity));
              }})
      .SetRelative()
      .SetEase(Ease::Linear);
}
Tween PunchRotation(Node& node, float degrees, float seconds, int vibrato, float elasticity) {
  return Run(node, seconds,
             {[&node] { return Figures{node.Rotation()}; },
              [&node, degrees, vibrato, elasticity](const Figures& start, float way) {
                node.SetRotation(start[0] + degrees * Swing(way, vibrato, elasticity));
              }})
      .SetRelative()
      .SetEase(Ease::Linear);
}

// --- what is drawn

Tween ColourTo(Graphic& graphic, Colour colour, float seconds) {
  return Run(
      graphic, seconds,
      {[&graphic] { return Write(graphic.GetColour()); },
       [&graphic](const Figures& value, float) { graphic.SetColour(ColourOf(value)); }, Write(colour)});
}

Tween FadeTo(Graphic& graphic, float alpha, float seconds) {
  return Run(graphic, seconds,
             {[&graphic] { return Figures{graphic.Alpha()}; },
              [&graphic](const Figures& value, float) { graphic.SetAlpha(value[0]); },
              {alpha}});
}

Tween FadeTo(OpacityGroup& group, float alpha, float seconds) {
  return Run(group, seconds,
             {[&group] { return Figures{group.Alpha()}; },
              [&group](const Figures& value, float) { group.SetAlpha(value[0]); },
              {alpha}});
}

Tween ColourTo(Line& line, Colour from, Colour to, float seconds) {
  // Two colours at once are more than a tween's figures hold, so it blends them itself.
  struct Ends {
    Colour from, to;
  };
  const auto start = std::make_shared<Ends>();
  return Run(line, seconds,
             {[&line, start] {
                *start = {line.GetColour(), line.ColourTo()};
                return Figures{};
              },
              [&line, start, from, to](const Figures&, float way) {
                line.SetColours(base::Lerp(start->from, from, way), base::Lerp(start->to, to, way));
              }});
}

Tween ColourTo(Material& material, std::string name, Colour colour, float seconds) {
  return Engine::Current()
      .GetTweens()
      .Add(seconds,
           {[&material, name] { return Write(material.GetColour(name)); },
            [&material, name](const Figures& value, float) { material.SetColour(name, ColourOf(value)); },
            Write(colour)})
      .SetTarget(material);
}

Tween ScrollTo(ScrollView& view, base::Vec2 position, float seconds) {
  return Run(
      view, seconds,
      {[&view] { return Write(view.NormalisedPosition()); },
       [&view](const Figures& value, float) { view.SetNormalisedPosition(Point(value)); }, Write(position)});
}

// --- anything else

Tween Animate(Component& owner, float from, float to, float seconds, std::function<void(float)> set) {
  return Run(owner, seconds,
             {{}, [set = std::move(set)](const Figures& value, float) { set(value[0]); }, {to}})
      .From(from);
}
Tween Animate(Component& owner, Colour from, Colour to, float seconds, std::function<void(Colour)> set) {
  return Run(owner, seconds,
             {{}, [set = std::move(set)](const Figures& value, float) { set(ColourOf(value)); }, Write(to)})
      .From(from);
}
Tween Animate(Component& owner, std::function<float()> get, float to, float seconds,
              std::function<void(float)> set) {
  return Run(owner, seconds,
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
