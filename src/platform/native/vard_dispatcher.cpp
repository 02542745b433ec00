#include "platform/native/vard_dispatcher.h"

#include "core/reports/log.h"
#include "core/services/project_context.h"
#include "platform/native/android_invoker.h"

namespace platform {

VardDispatcher::VardDispatcher()
    : _moduleVersion(AndroidInvoker::GetModuleVersion(AndroidModule::EnginePlugin)) {
  const NativeMessageHandler handler = [self = base::Ref(this)](const std::string& message,
                                                                const std::string& data) {
    if (self) self->OnMessage(message, data);
  };
  AndroidInvoker::CallStatic(AndroidModule::WrapperAndroid, "SetEngineMessageHandler",
                             core::ELog::IsLog("[vapp]") ? R"({"logs":True})" : R"({"logs":False})", handler);
}

VardDispatcher& VardDispatcher::Current() {
  if (auto* dispatcher = core::ProjectContext::GetInstance<VardDispatcher>()) return *dispatcher;
  auto dispatcher = std::make_unique<VardDispatcher>();  // throws if no native layer is bound
  return core::ProjectContext::Current()->Services().Bind(std::move(dispatcher));
}

std::string VardDispatcher::ModuleVersion() {
  return Current()._moduleVersion;
}

base::Subscription VardDispatcher::RegisterListener(Listener listener) {
  const auto& registered = Current()._listeners.emplace_back(
      std::make_shared<RegisteredListener>(RegisteredListener{std::move(listener)}));
  return base::Subscription([registered] { registered->isListening = false; });
}

void VardDispatcher::OnMessage(const std::string& message, const std::string& data) {
  // Use indices, because a listener may add others. Removed listeners are only deleted after the loop.
  for (std::size_t i = 0; i < _listeners.size(); ++i) {
    const std::shared_ptr<RegisteredListener> registered = _listeners[i];
    if (registered->isListening) registered->listener(message, data);
  }
  std::erase_if(_listeners, [](const auto& registered) { return !registered->isListening; });
}

void NativeListener::On(std::string message, Handler handler) {
  _handlers.insert_or_assign(std::move(message), std::move(handler));
  if (_subscription) return;
  _subscription = VardDispatcher::RegisterListener([this](const std::string& name, const std::string& data) {
    const auto found = _handlers.find(name);
    if (found != _handlers.end()) found->second(core::Json::Parse(data).value_or(core::Json()));
  });
}

}  // namespace platform
