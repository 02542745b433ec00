#include "tools/drive/screen.h"

#include <algorithm>
#include <ranges>

#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/control.h"
#include "engine/draw/graphic.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "engine/text/text.h"
#include "engine/text/text_tags.h"
#include "ui/windows/windows_manager.h"

namespace drive {

using base::Vec2;
using engine::DrawnGraphic;
using engine::Graphic;
using engine::Node;

namespace {
// The canvas sizes for which the layouts were designed, in portrait mode.
constexpr Vec2 PhoneCanvas{375, 667};
constexpr Vec2 TabletCanvas{768, 1024};

float CanvasScale(const engine::Device& device) {
  Vec2 canvas = device.Profile().isTablet ? TabletCanvas : PhoneCanvas;
  if (device.Width() > device.Height()) std::swap(canvas.x, canvas.y);
  return std::min(static_cast<float>(device.Width()) / canvas.x,
                  static_cast<float>(device.Height()) / canvas.y);
}

Vec2 MiddleOf(const Node& node) {
  return node.WorldTransform().Apply(node.LocalRect().Center());
}

// Returns the text as the player sees it. Removes tags, and transparent characters, which only reserve space.
std::string Readable(const engine::Text& text) {
  engine::TaggedText tagged;
  tagged.Parse(text.GetText());
  std::u32string seen;
  for (std::size_t i = 0; i < tagged.characters.size(); ++i) {
    const engine::CharacterStyle& style = tagged.styles[tagged.styleOf[i]];
    if (!style.hasColour || style.colour.a > 0) seen += tagged.characters[i];
  }
  constexpr std::u32string_view Blanks = U" \n\u00A0";
  const std::size_t first = seen.find_first_not_of(Blanks);
  if (first == std::u32string::npos) return {};
  return base::ToUtf8(seen.substr(first, seen.find_last_not_of(Blanks) + 1 - first));
}

bool EndsPath(std::string_view path, std::string_view end) {
  return path == end || (path.ends_with(end) && path[path.size() - end.size() - 1] == '/');
}

bool IsNamed(const Node& node, std::string_view name) {
  return node.Name() == name || (name.ends_with(node.Name()) && EndsPath(node.Path(), name));
}

const Node* FindActiveBelow(const Node& node, std::string_view name) {
  if (!node.IsActive()) return nullptr;
  const auto* text = node.Get<engine::Text>();
  if (IsNamed(node, name) || (text && text->GetText() == name)) return &node;
  // Search backwards. If two windows have a matching node, the later window is on top.
  for (const Node* child : std::views::reverse(node.Children()))
    if (const Node* found = FindActiveBelow(*child, name)) return found;
  return nullptr;
}

float Rounded(float units) {
  return std::round(units * 100) / 100;
}
}  // namespace

// An opaque graphic that hides everything behind it.
struct Screen::Cover {
  const DrawnGraphic* drawn;
  base::Affine toLocal;
  base::Rect rect;
};

Screen::Screen(engine::Engine& engine) : _engine(engine), _pixelsPerUnit(CanvasScale(engine.GetDevice())) {
  _order.Collect(engine);
  const std::vector<Cover> covers = FindCovers();
  for (const DrawnGraphic& drawn : _order.All()) {
    if (!IsSeen(drawn, covers)) continue;
    const Node& node = drawn.graphic->node();
    _drawn.try_emplace(&node, &drawn);
    for (const Node* each = &node; each && _seen.insert(each).second;) each = each->Parent();
  }
}

std::vector<Screen::Cover> Screen::FindCovers() const {
  std::vector<Cover> covers;
  for (const DrawnGraphic& drawn : _order.All()) {
    Graphic& graphic = *drawn.graphic;
    if (drawn.alpha < 1 || graphic.StateColour().a < 1 || graphic.GetTexture()) continue;
    const engine::Mesh& mesh = graphic.GetMesh();
    const bool isFilled = mesh.shape && mesh.shape->line == 0 && mesh.shape->blur == 0;
    const auto isOpaque = [](const engine::Vertex& vertex) { return vertex.colour >> 24 == 255; };
    if (!isFilled || mesh.vertices.empty() || !std::ranges::all_of(mesh.vertices, isOpaque)) continue;
    if (graphic.node().WorldTransform().Determinant() != 0)
      covers.push_back({&drawn, graphic.node().WorldTransform().Inverse(), graphic.node().LocalRect()});
  }
  return covers;
}

bool Screen::IsSeen(const DrawnGraphic& drawn, const std::vector<Cover>& covers) const {
  // If a graphic isn't on a canvas, for example a board cell, another node at the same position handles its
  // touches.
  const bool receivesPointers =
      drawn.receivesPointers || !drawn.graphic->node().GetInParents<engine::Canvas>();
  const bool isTouched = receivesPointers && drawn.graphic->IsTarget();
  if (!drawn.graphic->DrawsSomething() && !isTouched) return false;
  const Vec2 middle = MiddleOf(drawn.graphic->node());
  if (!IsOnScreen(middle) || !_order.IsVisibleAt(drawn, middle)) return false;
  const auto above = std::ranges::upper_bound(covers, &drawn, {}, &Cover::drawn);
  return std::none_of(above, covers.end(), [&](const Cover& cover) {
    return cover.rect.Contains(cover.toLocal.Apply(middle)) && _order.IsVisibleAt(*cover.drawn, middle);
  });
}

bool Screen::IsOnScreen(Vec2 world) const {
  const Vec2 view = engine::ScreenToView(_engine, engine::WorldToScreen(_engine, world));
  return base::Rect{0, 0, 1, 1}.Contains(view);
}

// --- visible nodes

void Screen::Collect(Node& node, std::vector<const Node*>& nodes) const {
  if (!_seen.contains(&node)) return;
  nodes.push_back(&node);
  for (Node* child : node.Children()) Collect(*child, nodes);
}

std::vector<const Node*> Screen::SeenNodes(const Node* below) const {
  std::vector<const Node*> nodes;
  _engine.GetScenes().ForEachRoot([&](Node& root) { Collect(root, nodes); });
  if (below) std::erase_if(nodes, [&](const Node* node) { return !node->IsInside(*below); });
  return nodes;
}

std::string Screen::TextOf(const Node& node) const {
  const auto* text = _drawn.contains(&node) ? node.Get<engine::Text>() : nullptr;
  return text && text->IsEnabled() && text->IsVisible() ? Readable(*text) : "";
}

base::Rect Screen::PlaceOf(const Node& node) const {
  base::Bounds bounds;
  for (const Vec2 corner : node.WorldCorners()) bounds.Add(engine::WorldToScreen(_engine, corner));
  const auto& [low, high] = bounds;
  const float top = static_cast<float>(_engine.GetDevice().Height()) - high.y;
  return {Rounded(low.x / _pixelsPerUnit), Rounded(top / _pixelsPerUnit),
          Rounded((high.x - low.x) / _pixelsPerUnit), Rounded((high.y - low.y) / _pixelsPerUnit)};
}

base::Rect Screen::OnScreen(base::Rect place) const {
  const engine::Device& device = _engine.GetDevice();
  const Vec2 size =
      Vec2{static_cast<float>(device.Width()), static_cast<float>(device.Height())} / _pixelsPerUnit;
  const auto clamp = [&](Vec2 point) {
    return Vec2{std::clamp(point.x, 0.f, size.x), std::clamp(point.y, 0.f, size.y)};
  };
  return base::Rect::FromCorners(clamp(place.Min()), clamp(place.Max()));
}

std::vector<std::string> Screen::Texts() const {
  std::vector<std::pair<Vec2, std::string>> found;
  for (const Node* node : SeenNodes())
    if (std::string text = TextOf(*node); !text.empty()) {
      const Vec2 middle = PlaceOf(*node).Center();
      found.emplace_back(Vec2{middle.y, middle.x}, std::move(text));
    }
  std::ranges::stable_sort(found, [](const auto& a, const auto& b) {
    return std::pair(a.first.x, a.first.y) < std::pair(b.first.x, b.first.y);
  });
  std::vector<std::string> texts;
  for (auto& [place, text] : found) texts.push_back(std::move(text));
  return texts;
}

std::vector<SeenNode> Screen::Nodes(const Node* below) const {
  std::vector<SeenNode> nodes;
  for (const Node* node : SeenNodes(below)) {
    SeenNode& seen = nodes.emplace_back(SeenNode{node->Name(), node->Path(), PlaceOf(*node), TextOf(*node)});
    if (const auto drawn = _drawn.find(node); drawn != _drawn.end()) {
      const Graphic& graphic = *drawn->second->graphic;
      const base::Colour colour = graphic.GetColour() * graphic.StateColour();
      if (graphic.DrawsSomething()) seen.colour = colour.WithAlpha(colour.a * drawn->second->alpha).ToHex();
    }
    if (const auto* control = node->Get<engine::Control>()) seen.isEnabled = control->IsInteractable();
  }
  return nodes;
}

// --- finding and tapping nodes

const Node* Screen::Find(std::string_view name) const {
  const std::vector<const Node*> nodes = SeenNodes();
  const auto find = [&](auto&& isMeant) -> const Node* {
    const Node* first = nullptr;
    for (const Node* node : nodes) {
      if (!isMeant(*node)) continue;
      if (AimAt(*node).refusal.empty()) return node;
      if (!first) first = node;
    }
    return first;
  };
  if (const Node* node = find([&](const Node& each) { return each.Name() == name; })) return node;
  if (const Node* node = find([&](const Node& each) { return IsNamed(each, name); })) return node;
  return find([&](const Node& each) { return TextOf(each) == name; });
}

const Node* Screen::FindActive(std::string_view name) const {
  const Node* found = nullptr;
  _engine.GetScenes().ForEachRoot([&](const Node& root) {
    if (const Node* node = FindActiveBelow(root, name)) found = node;
  });
  return found;
}

Aim Screen::AimAt(const Node& node) const {
  const Vec2 middle = MiddleOf(node);
  if (!IsOnScreen(middle)) return {.refusal = "is off the screen"};
  if (const Node* cover = _engine.GetInput().FindCoveringNode(node))
    return {.refusal = "is covered by " + cover->Path()};
  return {.pixels = engine::WorldToScreen(_engine, middle)};
}

Aim Screen::AimAt(std::string_view name) const {
  std::string quoted = "'";
  quoted.append(name).append("' ");
  if (const Node* node = Find(name)) {
    Aim aim = AimAt(*node);
    if (!aim.refusal.empty()) aim.refusal = quoted + aim.refusal;
    return aim;
  }
  // Find out whether the name is wrong or the node just can't be tapped yet.
  for (const DrawnGraphic& drawn : _order.All())
    for (const Node* node = &drawn.graphic->node(); node; node = node->Parent())
      if (IsNamed(*node, name)) {
        if (!_order.IsVisibleAt(drawn, MiddleOf(*node))) return {.refusal = quoted + "is off the screen"};
        const Aim aim = AimAt(*node);
        return {.refusal = quoted + (aim.refusal.empty() ? "is not visible" : aim.refusal)};
      }
  return {.refusal = quoted + "was not found"};
}

bool Screen::TakesTaps(const Node& node) const {
  for (const Node* each = &node; each; each = each->Parent()) {
    if (const auto* canvas = each->Get<engine::Canvas>(); canvas && !canvas->TakesInput()) return false;
    if (const auto* group = each->Get<engine::OpacityGroup>(); group && !group->BlocksInput()) return false;
  }
  const auto* windows = node.GetInParents<ui::WindowsManager>();
  const ui::IWindowController* top = windows ? windows->GetTop() : nullptr;
  if (top && !top->IsSubscribed() && top->GetView() && node.IsInside(*top->GetView())) return false;
  const Aim aim = AimAt(node);
  const engine::Input& input = _engine.GetInput();
  return aim.refusal.empty() && input.IsOn() && !input.IgnoresPress(aim.pixels);
}

Vec2 Screen::ToPixels(Vec2 units) const {
  return {units.x * _pixelsPerUnit,
          static_cast<float>(_engine.GetDevice().Height()) - units.y * _pixelsPerUnit};
}

}  // namespace drive
