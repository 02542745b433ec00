#include "tools/drive/windows.h"

#include <algorithm>

#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "ui/windows/windows_manager.h"

namespace drive {

namespace {
int DrawingOrderOf(const ui::WindowsManager* manager) {
  int order = 0;
  for (const engine::Node* node = &manager->node(); node && order == 0; node = node->Parent())
    order = node->Order();
  return order;
}
}  // namespace

std::vector<std::string> WindowStack(const engine::Engine& engine) {
  std::vector<const ui::WindowsManager*> managers;
  engine.GetScenes().ForEachRoot([&](engine::Node& root) {
    std::ranges::copy(root.GetAllInChildren<ui::WindowsManager>(engine::NodeFilter::OnlyActive),
                      std::back_inserter(managers));
  });
  std::ranges::stable_sort(managers, {}, DrawingOrderOf);
  std::vector<std::string> stack;
  for (const ui::WindowsManager* manager : managers)
    std::ranges::copy(manager->ScreenIds(), std::back_inserter(stack));
  return stack;
}

}  // namespace drive
