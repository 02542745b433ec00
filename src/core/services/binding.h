// The parameter of all binders, which are functions that create the services of one module. Later binders can
// use the services of earlier ones. Their order is defined in app/start_order.cpp.
//
//   void Bind(core::Binding& project) {
//     project.Bind<DefaultStatisticsProvider>(project.Get<core::DbProvider>());
//   }
#pragma once

#include "base/scope.h"
#include "core/saves/data_path_provider.h"
#include "core/services/project_context.h"
#include "engine/engine.h"

namespace core {

struct Binding {
  engine::Engine& engine;
  ContextBase& services;
  base::Scope& gameScope;  // for subscriptions that last as long as the game runs

  // Creates a service that can only be found by its own class, not by an interface.
  template <class T, class... Arguments>
  T& Bind(Arguments&&... arguments) {
    return services.Bind(std::make_unique<T>(std::forward<Arguments>(arguments)...));
  }

  // Returns a service that an earlier binder has created. Throws an exception if there is none.
  template <class T>
  T& Get() const {
    return ProjectContext::Get<T>();
  }
  // Returns null if there is no such service, for example because its feature is switched off.
  template <class T>
  T* GetInstance() const {
    return ProjectContext::GetInstance<T>();
  }
  base::Path SaveFile(std::string_view name) const { return Get<SaveDataPathProvider>().GetFilePath(name); }

  // Subscribes to a signal for as long as the game runs. Exceptions from the handler are logged.
  template <class... Arguments, class Handler>
  void Listen(base::Signal<Arguments...>& signal, Handler handler,
              base::Caller caller = base::Caller::current()) {
    gameScope.Listen(signal, std::move(handler), caller);
  }
  // Calls `callback` once, as soon as all services in its parameter list are ready.
  template <class Callback>
  void WhenReady(Callback callback) {
    gameScope.Own(ProjectContext::AddCallback(std::move(callback)));
  }
};

}  // namespace core
