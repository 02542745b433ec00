// The tweens of what is drawn.
#include "engine/canvas/canvas.h"
#include "engine/controls/scroll_view.h"
#include "engine/draw/image.h"
#include "engine/draw/line.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"

namespace engine {

namespace {
using Figures = TweenAction::Figures;

Figures Write(Colour colour) {
  return {colour.r, colour.g, colour.b, colour.a};
}
Colour Read(const Figures& value) {
  return {value[0], value[1], value[2], value[3]};
}

Tween RunFor(Component& target, float seconds, TweenAction action) {
  return target.engine().GetTweens().Add(seconds, std::move(action)).SetTarget(target);
}
}  // namespace

Tween ColourTo(Graphic& graphic, Colour colour, float seconds) {
  return RunFor(graphic, seconds,
                {[&graphic] { return Write(graphic.GetColour()); },
                 [&graphic](const Figures& value, float) { graphic.SetColour(Read(value)); }, Write(colour)});
}

Tween FadeTo(Graphic& graphic, float alpha, float seconds) {
  return RunFor(graphic, seconds,
                {[&graphic] { return Figures{graphic.Alpha()}; },
                 [&graphic](const Figures& value, float) { graphic.SetAlpha(value[0]); },
                 {alpha}});
}

Tween FadeTo(OpacityGroup& group, float alpha, float seconds) {
  return RunFor(group, seconds,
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
  return RunFor(line, seconds,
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
            [&material, name](const Figures& value, float) { material.SetColour(name, Read(value)); },
            Write(colour)})
      .SetTarget(material);
}

Tween ScrollTo(ScrollView& view, base::Vec2 position, float seconds) {
  return RunFor(view, seconds,
                {[&view] {
                   const base::Vec2 present = view.NormalisedPosition();
                   return Figures{present.x, present.y};
                 },
                 [&view](const Figures& value, float) {
                   view.SetNormalisedPosition({value[0], value[1]});
                 },
                 {position.x, position.y}});
}

}  // namespace engine
