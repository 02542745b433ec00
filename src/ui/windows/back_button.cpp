#include "ui/windows/back_button.h"

#include <algorithm>

#include "engine/scene/scenes.h"
#include "platform/simulated_device/native_sheet.h"
#include "ui/windows/windows_manager.h"

namespace ui {

namespace {
bool IsBackKeyForGame(const engine::Engine& engine) {
  return engine.GetInput().WasPressed(engine::Key::Back) && !platform::NativeSheet::IsOpen(engine);
}
}  // namespace

BackButtonListener& BackButtonListener::Instance(engine::Engine& engine) {
  engine::Node& root = engine.GetScenes().PersistentRoot();
  for (const engine::Node* persistentNode : root.Children())
    if (auto* listener = persistentNode->Get<BackButtonListener>()) return *listener;
  return root.AddChild("BackButtonListener").Add<BackButtonListener>();
}

base::Subscription BackButtonListener::RegisterHandler(IBackButtonHandler& handler) {
  _handlers.insert(_handlers.begin(), &handler);
  return base::Subscription([listener = base::Ref(this), &handler] {
    if (listener) std::erase(listener->_handlers, &handler);
  });
}

void BackButtonListener::OnUpdate() {
  if (!IsBackKeyForGame(engine())) return;
  IBackButtonHandler* topmostHandler = nullptr;
  for (IBackButtonHandler* handler : _handlers)
    if (handler->IsActive() && (!topmostHandler || handler->Order() > topmostHandler->Order()))
      topmostHandler = handler;
  if (topmostHandler) topmostHandler->Handle();
}

bool BackButtonHandler::IsActive() const {
  const auto* windows = node().Get<WindowsManager>();
  return windows && windows->GetTop();
}

void BackButtonHandler::Handle() {
  node().Get<WindowsManager>()->HandleBackKey();
}

void DefaultBackButtonListener::OnUpdate() {
  if (IsBackKeyForGame(engine())) Run(BackClick);
}

}  // namespace ui
