#include "engine/canvas/canvas.h"

#include <algorithm>

#include "engine/engine.h"

namespace engine {

namespace {
base::Vec2 ScreenSize(const Engine& engine) {
  const Device& device = engine.GetDevice();
  return {static_cast<float>(device.Width()), static_cast<float>(device.Height())};
}
}  // namespace

// --- Canvas

void Canvas::Describe(Fields& fields) {
  fields("reference", _reference);
  fields("takesInput", _takesInput);
}

void Canvas::OnFieldsChanged() {
  if (IsCreated()) Fit();
}

void Canvas::OnCreate() {
  Listen(engine().GetDevice().ScreenChanged, [this] { Fit(); });
  Fit();
}

void Canvas::SetReference(base::Vec2 size) {
  _reference = size;
  if (IsCreated()) Fit();
}

// Compares types instead of calling Get<Canvas>(), which uses dynamic casts. Every text and image calls this
// function in each layout, and the casts would take as long as breaking a short text into lines.
bool IsOnCanvas(const Node& node) {
  const auto isCanvas = [](const auto& component) { return &component->Type() == &TypeOf<Canvas>(); };
  for (const Node* above = &node; above; above = above->Parent())
    if (std::ranges::any_of(above->Components(), isCanvas)) return true;
  return false;
}

const Canvas& Canvas::Outermost() const {
  const Canvas* outermost = this;
  for (const Node* above = node().Parent(); above; above = above->Parent())
    if (const Canvas* canvas = above->Get<Canvas>()) outermost = canvas;
  return *outermost;
}

float Canvas::PixelsPerUnit() const {
  const base::Vec2 parts = ScreenSize(engine()) / Outermost()._reference;
  return std::min(parts.x, parts.y);
}

base::Vec2 Canvas::Size() const {
  return ScreenSize(engine()) / PixelsPerUnit();
}

void Canvas::Fit() {
  if (!IsCreated() || &Outermost() != this) return;
  const base::Vec2 size = Size();
  const float scale = ViewHeight / size.y;
  node().SetAnchors({});
  node().SetPivot({0.5f, 0.5f});
  node().SetSizeDelta(size);
  node().SetRotation(0);
  node().SetScale(node().Parent() ? base::Vec2{scale, scale} / node().Parent()->WorldScale()
                                  : base::Vec2{scale, scale});
  node().SetWorldPosition({0, 0});
}

// --- OpacityGroup

void OpacityGroup::Describe(Fields& fields) {
  fields("alpha", _alpha);
  fields("interactable", _isInteractable);
  fields("blocksInput", _blocksInput);
}

void OpacityGroup::SetAlpha(float alpha) {
  if (alpha == _alpha) return;
  _alpha = alpha;
  node().MarkDrawing();
}

void OpacityGroup::SetInteractable(bool isInteractable) {
  if (isInteractable == _isInteractable) return;
  _isInteractable = isInteractable;
  NotifyMembers();
}

void OpacityGroup::OnFieldsChanged() {
  node().MarkDrawing();
  NotifyMembers();
}

void OpacityGroup::OnEnable() {
  node().MarkDrawing();
  if (!_isInteractable) NotifyMembers();
}

void OpacityGroup::NotifyMembers() {
  for (IGroupMember* member : node().GetAllInChildren<IGroupMember>(false))
    member->OnGroupInteractableChanged();
}

bool IsInteractableInGroups(const Node& node) {
  for (const Node* each = &node; each; each = each->Parent())
    if (const auto* group = each->Get<OpacityGroup>();
        group && group->IsEnabled() && !group->IsInteractable())
      return false;
  return true;
}

// --- coordinates

base::Vec2 ScreenToView(const Engine& engine, base::Vec2 pixels) {
  return pixels / ScreenSize(engine);
}

base::Vec2 ScreenToWorld(const Engine& engine, base::Vec2 pixels) {
  const base::Vec2 screen = ScreenSize(engine);
  return (pixels - screen / 2) * (ViewHeight / screen.y);
}

base::Vec2 WorldToScreen(const Engine& engine, base::Vec2 world) {
  const base::Vec2 screen = ScreenSize(engine);
  return world * (screen.y / ViewHeight) + screen / 2;
}

base::Vec2 ScreenToLocal(const Node& node, base::Vec2 pixels) {
  return node.World().Inverse().Apply(ScreenToWorld(node.engine(), pixels));
}

}  // namespace engine
