// The application's own context and the registry in which it is always the first. One object for a
// running game; the newest alive is the one that the static functions speak of, so that a test can play
// many games in one process.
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

  // None when nothing is bound, also when no game runs.
  template <class T>
  static T* GetInstance() {
    const ProjectContext* current = Current();
    return current ? current->_registry.GetInstance<T>() : nullptr;
  }
  // Of what must be there by now: it is a programming error when it is not.
  template <class T>
  static T& Get() {
    if (T* bound = GetInstance<T>()) return *bound;
    throw ENotInitializedException(TypeKey::Of<T>().Name());
  }
  template <class Callback>
  [[nodiscard]] static base::Subscription AddCallback(Callback callback, bool onlyBinding = false) {
    return GetGlobalContext().AddCallback(std::move(callback), onlyBinding);
  }
  // Throws when no game runs.
  static GlobalContext& GetGlobalContext();

  ContextBase& Services() { return *_services; }

 private:
  ProjectContext* _previous;
  GlobalContext _registry;
  std::unique_ptr<ContextBase> _services = std::make_unique<ContextBase>(_registry);
};

}  // namespace core
