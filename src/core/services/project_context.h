// The running game's main service container. The static functions use the game that was started last, so that
// a test can run several games in one process.
//
//   if (auto* store = ProjectContext::GetInstance<IDataProvider>()) …
#pragma once

#include "core/services/context.h"

namespace core {

class ProjectContext {
 public:
  ProjectContext();
  ~ProjectContext();
  ProjectContext(const ProjectContext&) = delete;
  ProjectContext& operator=(const ProjectContext&) = delete;

  static ProjectContext* Current();

  // Returns null if the service isn't bound, or if no game is running.
  template <class T>
  static T* GetInstance() {
    const ProjectContext* current = Current();
    return current ? current->_registry.GetInstance<T>() : nullptr;
  }
  // Returns a service that must exist. Throws an exception if it doesn't.
  template <class T>
  static T& Get() {
    if (T* service = GetInstance<T>()) return *service;
    throw ENotInitializedException(TypeKey::Of<T>().Name());
  }
  template <class Callback>
  [[nodiscard]] static base::Subscription AddCallback(Callback callback,
                                                      ServiceState requiredState = ServiceState::Ready) {
    return GetGlobalContext().AddCallback(std::move(callback), requiredState);
  }
  // Throws an exception if no game is running.
  static GlobalContext& GetGlobalContext();

  ContextBase& Services() { return *_services; }

 private:
  ProjectContext* _previous;
  GlobalContext _registry;
  std::unique_ptr<ContextBase> _services = std::make_unique<ContextBase>(_registry);
};

}  // namespace core
