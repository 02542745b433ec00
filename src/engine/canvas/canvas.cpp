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
  if (IsCreated()) FitToScreen();
}

void Canvas::OnCreate() {
  Listen(engine().GetDevice().ScreenChanged, [this] { FitToScreen(); });
  FitToScreen();
}

void Canvas::SetReference(base::Vec2 size) {
  _reference = size;
  if (IsCreated()) FitToScreen();
}

// Compares types instead of calling Get<Canvas>(), which uses dynamic casts. Every text and image calls this
// function whenever it is laid out, and the casts would take as long as breaking a short text into lines.
bool IsOnCanvas(const Node& node) {
  const auto isCanvas = [](const auto& component) { return &component->Type() == &TypeOf<Canvas>(); };
  for (const Node* ancestor = &node; ancestor; ancestor = ancestor->Parent())
    if (std::ranges::any_of(ancestor->Components(), isCanvas)) return true;
  return false;
}

const Canvas& Canvas::Outermost() const {
  const Canvas* outermost = this;
  for (const Node* ancestor = node().Parent(); ancestor; ancestor = ancestor->Parent())
    if (const Canvas* canvas = ancestor->Get<Canvas>()) outermost = canvas;
  return *outermost;
}

float Canvas::PixelsPerUnit() const {
  const base::Vec2 pixelsPerUnit = ScreenSize(engine()) / Outermost()._reference;
  return std::min(pixelsPerUnit.x, pixelsPerUnit.y);
}

base::Vec2 Canvas::Size() const {
  return ScreenSize(engine()) / PixelsPerUnit();
}

void Canvas::FitToScreen() {
  const bool isOutermost = &Outermost() == this;
  if (!IsCreated() || !isOutermost) return;
  const base::Vec2 size = Size();
  const float worldUnitsPerUnit = ViewHeight / size.y;
  const base::Vec2 worldScale{worldUnitsPerUnit, worldUnitsPerUnit};
  node().SetAnchors({});
  node().SetPivot({0.5f, 0.5f});
  node().SetSizeDelta(size);
  node().SetRotation(0);
  node().SetScale(node().Parent() ? worldScale / node().Parent()->WorldScale() : worldScale);
  node().SetWorldPosition({0, 0});
}

// --- OpacityGroup

void OpacityGroup::Describe(Fields& fields) {
  fields("alpha", _alpha);
  fields("interactable", _isInteractable);
  fields("blocksInput", _acceptsTouches);
}

void OpacityGroup::SetAlpha(float alpha) {
  if (alpha == _alpha) return;
  _alpha = alpha;
  node().RequestRedraw();
}

void OpacityGroup::SetInteractable(bool isInteractable) {
  if (isInteractable == _isInteractable) return;
  _isInteractable = isInteractable;
  NotifyMembers();
}

void OpacityGroup::OnFieldsChanged() {
  node().RequestRedraw();
  NotifyMembers();
}

void OpacityGroup::OnEnable() {
  node().RequestRedraw();
  if (!_isInteractable) NotifyMembers();
}

void OpacityGroup::NotifyMembers() {
  for (IGroupMember* member : node().GetAllInChildren<IGroupMember>(NodeFilter::OnlyActive))
    member->OnGroupInteractableChanged();
}

bool IsInteractableInGroups(const Node& node) {
  for (const Node* ancestor = &node; ancestor; ancestor = ancestor->Parent())
    if (const auto* group = ancestor->Get<OpacityGroup>();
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
  return node.WorldTransform().Inverse().Apply(ScreenToWorld(node.engine(), pixels));
}

}  // namespace engine
