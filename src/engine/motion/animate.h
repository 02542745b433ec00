// The tweens that screens use. Each is linked to what it moves: a destroyed target ends it silently.
#pragma once

#include <string>

#include "base/colour.h"
#include "engine/motion/routine.h"
#include "engine/motion/tween.h"

namespace engine {

class Graphic;
class Image;
class Line;
class Material;
class OpacityGroup;
class ScrollView;

Tween MoveTo(Node& node, base::Vec2 position, float seconds);  // the anchored position
Tween MoveXTo(Node& node, float x, float seconds);
Tween MoveYTo(Node& node, float y, float seconds);
Tween MoveLocalTo(Node& node, base::Vec2 position, float seconds);
Tween MoveLocalXTo(Node& node, float x, float seconds);
Tween MoveLocalYTo(Node& node, float y, float seconds);
Tween MoveWorldTo(Node& node, base::Vec2 position, float seconds);
Tween JumpTo(Node& node, base::Vec2 position, float height, float seconds);  // along an arc, anchored
Tween SizeTo(Node& node, base::Vec2 size, float seconds);
Tween ScaleTo(Node& node, base::Vec2 scale, float seconds);
Tween ScaleTo(Node& node, float scale, float seconds);
// Linearly through the numbers, so 0 to −360 turns once clockwise; or the short way round.
enum class Turn { ThroughNumbers, ShortWay };
Tween RotateTo(Node& node, float degrees, float seconds, Turn turn = Turn::ThroughNumbers);
// Swings out and back `vibrato` times, ever less; `elasticity`, 0..1, is how far it swings to the other side.
Tween PunchScale(Node& node, base::Vec2 by, float seconds, int vibrato = 10, float elasticity = 1);
Tween PunchRotation(Node& node, float degrees, float seconds, int vibrato = 10, float elasticity = 1);

Tween ColourTo(Graphic& graphic, base::Colour colour, float seconds);
Tween FadeTo(Graphic& graphic, float alpha, float seconds);
Tween FadeTo(OpacityGroup& group, float alpha, float seconds);
Tween ColourTo(Line& line, base::Colour from, base::Colour to, float seconds);  // of its two ends
Tween ColourTo(Material& material, std::string name, base::Colour colour, float seconds);
Tween ScrollTo(ScrollView& view, base::Vec2 normalisedPosition, float seconds);

// Any number or colour with a setter; `owner` is whose end ends it.
Tween Animate(Component& owner, float from, float to, float seconds, std::function<void(float)> set);
Tween Animate(Component& owner, base::Colour from, base::Colour to, float seconds,
              std::function<void(base::Colour)> set);
// The start value is read when it begins to move.
Tween Animate(Component& owner, std::function<float()> get, float to, float seconds,
              std::function<void(float)> set);

Sequence MakeSequence(Component& owner);

}  // namespace engine
