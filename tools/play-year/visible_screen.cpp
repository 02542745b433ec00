#include "tools/play-year/visible_screen.h"

#include <algorithm>

#include "engine/controls/control.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "platform/native/native_sheet.h"
#include "tools/drive/windows.h"

namespace year {

namespace {
using engine::Node;

bool Fits(const Node& node, std::string_view name) {
  if (name.ends_with('*')) return node.Name().starts_with(name.substr(0, name.size() - 1));
  return node.Name() == name ||
         (name.ends_with(node.Name()) && node.Path().ends_with("/" + std::string(name)));
}

void CollectOffered(const Node& node, VisibleScreen::Names names, std::vector<std::string>& found) {
  if (!node.IsActive()) return;
  if (std::ranges::any_of(names, [&](std::string_view name) { return Fits(node, name); }))
    return found.push_back(node.Name());
  for (const Node* child : node.Children()) CollectOffered(*child, names, found);
}
}  // namespace

VisibleScreen::VisibleScreen(engine::Engine& engine, base::Random& random)
    : _engine(engine), _random(random), _screen(engine), _seen(_screen.VisibleNodes()) {
  const std::vector<std::string> stack = drive::ListOpenWindows(engine);
  _windows = static_cast<int>(stack.size());
  _top = platform::NativeSheet::IsOpen(engine) ? "native_sheet" : stack.empty() ? "" : stack.back();
}

std::string VisibleScreen::Choose(std::vector<const Node*> nodes) const {
  _random.Shuffle(nodes);
  for (const Node* node : nodes) {
    const auto* control = node->Get<engine::Control>();
    if ((!control || control->IsInteractable()) && _screen.ReactsToTaps(*node)) return node->Path();
  }
  return {};
}

std::string VisibleScreen::Find(Names names) const {
  for (const std::string_view name : names) {
    std::vector<const Node*> nodes = _seen;
    std::erase_if(nodes, [&](const Node* node) { return !Fits(*node, name); });
    if (std::string path = Choose(std::move(nodes)); !path.empty()) return path;
  }
  return {};
}

std::string VisibleScreen::AnyButton() const {
  std::vector<const Node*> nodes = _seen;
  std::erase_if(nodes,
                [](const Node* node) { return !node->Get<engine::Control>() || Fits(*node, "reset"); });
  return Choose(std::move(nodes));
}

std::vector<std::string> VisibleScreen::Offered(Names names) const {
  std::vector<std::string> found;
  _engine.GetScenes().ForEachRoot([&](const Node& root) { CollectOffered(root, names, found); });
  return found;
}

}  // namespace year
