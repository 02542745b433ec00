#include "tools/play-year/visible_screen.h"

#include <algorithm>

#include "engine/controls/control.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "platform/simulated_device/native_sheet.h"
#include "tools/drive/windows.h"

namespace year {

namespace {
using engine::Node;

bool MatchesName(const Node& node, std::string_view name) {
  const bool isPrefix = name.ends_with('*');
  if (isPrefix) return node.Name().starts_with(name.substr(0, name.size() - 1));
  if (node.Name() == name) return true;
  return name.ends_with(node.Name()) && node.Path().ends_with("/" + std::string(name));
}

void CollectActiveNames(const Node& node, VisibleScreen::Names names, std::vector<std::string>& foundNames) {
  if (!node.IsActive()) return;
  const bool isMatch =
      std::ranges::any_of(names, [&](std::string_view name) { return MatchesName(node, name); });
  if (isMatch) {
    foundNames.push_back(node.Name());
    return;
  }
  for (const Node* child : node.Children()) CollectActiveNames(*child, names, foundNames);
}
}  // namespace

VisibleScreen::VisibleScreen(engine::Engine& engine, base::Random& random)
    : _engine(engine), _random(random), _screen(engine), _visibleNodes(_screen.VisibleNodes()) {
  const std::vector<std::string> windowIds = drive::ListOpenWindows(engine);
  _windowCount = static_cast<int>(windowIds.size());
  if (platform::NativeSheet::IsOpen(engine))
    _topWindowId = "native_sheet";
  else if (!windowIds.empty())
    _topWindowId = windowIds.back();
}

std::string VisibleScreen::ChooseTappable(std::vector<const Node*> nodes) const {
  _random.Shuffle(nodes);
  for (const Node* node : nodes) {
    const auto* control = node->Get<engine::Control>();
    const bool isDisabled = control && !control->IsInteractable();
    if (!isDisabled && _screen.ReactsToTaps(*node)) return node->Path();
  }
  return {};
}

std::string VisibleScreen::Find(Names names) const {
  for (const std::string_view name : names) {
    std::vector<const Node*> nodes = _visibleNodes;
    std::erase_if(nodes, [&](const Node* node) { return !MatchesName(*node, name); });
    if (std::string path = ChooseTappable(std::move(nodes)); !path.empty()) return path;
  }
  return {};
}

std::string VisibleScreen::ChooseButton() const {
  std::vector<const Node*> buttons;
  for (const Node* node : _visibleNodes)
    if (node->Get<engine::Control>() && !MatchesName(*node, "reset")) buttons.push_back(node);
  return ChooseTappable(std::move(buttons));
}

std::vector<std::string> VisibleScreen::FindActiveNames(Names names) const {
  std::vector<std::string> foundNames;
  _engine.GetScenes().ForEachRoot([&](const Node& root) { CollectActiveNames(root, names, foundNames); });
  return foundNames;
}

}  // namespace year
