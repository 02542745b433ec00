// What a player sees at this moment, and where a finger has to go to reach it. Lengths are canvas units from
// the top left of the screen.
//
//   const Screen screen(engine);
//   for (const std::string& text : screen.Texts()) …
//   const Aim aim = screen.AimAt("new_game");
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "base/geometry.h"
#include "engine/draw/draw_order.h"

namespace engine {
class Engine;
class Node;
}  // namespace engine

namespace drive {

struct SeenNode {
  std::string name;
  std::string path;
  base::Rect place;  // y downwards
  std::string text;
  std::string colour;             // empty where it draws nothing itself
  std::optional<bool> isEnabled;  // of controls
};

// The middle of a node, in pixels from the bottom left; or why no finger gets there.
struct Aim {
  base::Vec2 pixels;
  std::string refusal;
};

class Screen {
 public:
  explicit Screen(engine::Engine& engine);

  std::vector<std::string> Texts() const;  // from top to bottom
  std::vector<SeenNode> Nodes(const engine::Node* below = nullptr) const;

  // The visible node of that name, path, end of a path, or text. Of several the first that a finger reaches.
  const engine::Node* Find(std::string_view name) const;
  // Among all active nodes, also those that are scrolled away.
  const engine::Node* FindActive(std::string_view name) const;
  Aim AimAt(std::string_view name) const;
  Aim AimAt(const engine::Node& node) const;
  // A window that is still coming shows its buttons but takes no input yet.
  bool TakesTaps(const engine::Node& node) const;

  std::vector<const engine::Node*> SeenNodes(const engine::Node* below = nullptr) const;
  base::Rect PlaceOf(const engine::Node& node) const;
  base::Rect OnScreen(base::Rect place) const;  // the part of it that is

  float PixelsPerUnit() const { return _pixelsPerUnit; }
  base::Vec2 ToPixels(base::Vec2 units) const;

 private:
  struct Cover;
  std::vector<Cover> FindCovers() const;
  bool IsSeen(const engine::Drawn& drawn, const std::vector<Cover>& covers) const;
  bool IsOnScreen(base::Vec2 world) const;

  void Collect(engine::Node& node, std::vector<const engine::Node*>& nodes) const;
  std::string TextOf(const engine::Node& node) const;

  engine::Engine& _engine;
  float _pixelsPerUnit;
  engine::DrawOrder _order;
  std::unordered_map<const engine::Node*, const engine::Drawn*> _drawn;  // the first graphic of each node
  std::unordered_set<const engine::Node*> _seen;                         // and whatever they stand in
};

}  // namespace drive
