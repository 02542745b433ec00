// Functions that create tweens for common animations. If the animated object is destroyed, its tween ends
// without callbacks.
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

Tween MoveTo(Node& node, base::Vec2 position, float seconds);  // changes Node::Position
Tween MoveXTo(Node& node, float x, float seconds);
Tween MoveYTo(Node& node, float y, float seconds);
Tween MoveLocalTo(Node& node, base::Vec2 position, float seconds);
Tween MoveLocalXTo(Node& node, float x, float seconds);
Tween MoveLocalYTo(Node& node, float y, float seconds);
Tween MoveWorldTo(Node& node, base::Vec2 position, float seconds);
// Changes Node::Position. The node jumps to the new position along an arc, which rises up to `height` above
// the straight path.
Tween JumpTo(Node& node, base::Vec2 position, float height, float seconds);
Tween SizeTo(Node& node, base::Vec2 size, float seconds);
Tween ScaleTo(Node& node, base::Vec2 scale, float seconds);
Tween ScaleTo(Node& node, float scale, float seconds);
// ThroughAllAngles passes through all angles between the two numbers, so 0 to −360 is a full clockwise turn.
// ShortWay turns by at most 180 degrees.
enum class Turn { ThroughAllAngles, ShortWay };
Tween RotateTo(Node& node, float degrees, float seconds, Turn turn = Turn::ThroughAllAngles);
// These functions swing a node's scale or rotation back and forth `vibrato` times, with decreasing strength.
// `elasticity`, from 0 to 1, is the relative strength of the swings to the opposite side.
Tween PunchScale(Node& node, base::Vec2 amount, float seconds, int vibrato = 10, float elasticity = 1);
Tween PunchRotation(Node& node, float degrees, float seconds, int vibrato = 10, float elasticity = 1);

Tween ColourTo(Graphic& graphic, base::Colour colour, float seconds);
Tween FadeTo(Graphic& graphic, float alpha, float seconds);
Tween FadeTo(OpacityGroup& group, float alpha, float seconds);
// Changes the colours of the line's two ends.
Tween ColourTo(Line& line, base::Colour beginning, base::Colour end, float seconds);
Tween ColourTo(Material& material, std::string name, base::Colour colour, float seconds);
Tween ScrollTo(ScrollView& view, base::Vec2 normalisedPosition, float seconds);

// Animates any number or colour by calling `set`. The tween ends if `owner` is destroyed.
Tween Animate(Component& owner, float from, float to, float seconds, std::function<void(float)> set);
Tween Animate(Component& owner, base::Colour from, base::Colour to, float seconds,
              std::function<void(base::Colour)> set);
// Animates a number, starting at the value that `get` returns when the tween begins to move.
Tween Animate(Component& owner, std::function<float()> get, float to, float seconds,
              std::function<void(float)> set);

Sequence MakeSequence(Component& owner);

}  // namespace engine
