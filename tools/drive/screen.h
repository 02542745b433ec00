// Lists what a player currently sees, and finds out where to tap it. Lengths are in canvas units, measured
// from the top left of the screen.
//
//   const Screen screen(engine);
//   for (const std::string& text : screen.Texts()) …
//   const TapPosition position = screen.FindTapPosition("new_game");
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

struct NodeDescription {
  std::string name;
  std::string path;
  base::Rect area;  // the y axis points down
  std::string text;
  std::string colour;             // empty if the node draws nothing itself
  std::optional<bool> isEnabled;  // only for controls
};

// Where a node can be tapped, in pixels from the bottom left of the screen. If it can't be tapped, `error`
// contains the reason.
struct TapPosition {
  base::Vec2 pixels;
  std::string error;
};

class Screen {
 public:
  explicit Screen(engine::Engine& engine);

  std::vector<std::string> Texts() const;  // from top to bottom
  std::vector<NodeDescription> DescribeNodes(const engine::Node* below = nullptr) const;

  // Finds a visible node by its name, by the end of its path or by its text. Prefers nodes that can be
  // tapped.
  const engine::Node* Find(std::string_view name) const;
  // Also finds nodes that the player can't see, for example because they are scrolled out of view.
  const engine::Node* FindActiveNode(std::string_view name) const;
  TapPosition FindTapPosition(std::string_view name) const;
  TapPosition FindTapPosition(const engine::Node& node) const;
  // Returns an error message for a name for which Find() returns null. The name may be wrong, or the node
  // just isn't visible yet.
  std::string ExplainWhyNotFound(std::string_view name) const;
  // Returns true if a tap would reach this node, even if the node is disabled. While a window is still
  // opening, for example, its buttons ignore taps.
  bool ReactsToTaps(const engine::Node& node) const;

  std::vector<const engine::Node*> VisibleNodes(const engine::Node* below = nullptr) const;
  base::Rect AreaOf(const engine::Node& node) const;
  base::Rect ClipToScreen(base::Rect area) const;  // returns the part of `area` that is on the screen

  float PixelsPerUnit() const { return _pixelsPerUnit; }
  base::Vec2 ToPixels(base::Vec2 units) const;

 private:
  struct OpaqueGraphic;
  std::vector<OpaqueGraphic> FindOpaqueGraphics() const;
  bool IsVisible(const engine::DrawnGraphic& drawn, const std::vector<OpaqueGraphic>& opaqueGraphics) const;
  bool IsCovered(const engine::DrawnGraphic& drawn, base::Vec2 centre,
                 const std::vector<OpaqueGraphic>& opaqueGraphics) const;
  bool IsOnScreen(base::Vec2 world) const;

  void AddNodeAndAncestors(const engine::Node& visibleNode);
  void AddVisibleNodes(engine::Node& root, std::vector<const engine::Node*>& nodes) const;
  std::string VisibleTextOf(const engine::Node& node) const;
  std::string FindReasonForInvisibility(std::string_view name) const;

  engine::Engine& _engine;
  float _pixelsPerUnit;
  engine::DrawOrder _drawOrder;
  // The first visible graphic of each visible node.
  std::unordered_map<const engine::Node*, const engine::DrawnGraphic*> _firstGraphics;
  std::unordered_set<const engine::Node*> _visibleNodes;  // the nodes in `_firstGraphics` and their ancestors
};

}  // namespace drive
