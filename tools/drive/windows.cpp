#include "tools/drive/windows.h"

#include <algorithm>

#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "ui/windows/windows_manager.h"

namespace drive {

namespace {
// Returns the drawing order of the nearest node that specifies one.
int DrawingOrderOf(const ui::WindowsManager* manager) {
  for (const engine::Node* node = &manager->node(); node; node = node->Parent())
    if (node->Order() != 0) return node->Order();
  return 0;
}
}  // namespace

std::vector<std::string> ListOpenWindows(const engine::Engine& engine) {
  std::vector<const ui::WindowsManager*> managers;
  engine.GetScenes().ForEachRoot([&](engine::Node& root) {
    for (const auto* manager : root.GetAllInChildren<ui::WindowsManager>(engine::NodeFilter::OnlyActive))
      managers.push_back(manager);
  });
  std::ranges::stable_sort(managers, {}, DrawingOrderOf);
  std::vector<std::string> windowIds;
  for (const ui::WindowsManager* manager : managers)
    for (const std::string& windowId : manager->ScreenIds()) windowIds.push_back(windowId);
  return windowIds;
}

}  // namespace drive
