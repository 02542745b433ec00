// The argument of a binder, which is a function that creates the services of one module. It contains the
// container for the new services, and it finds the services that earlier binders have created. The order of
// the binders is in app/start_order.cpp.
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
  base::Scope& lasting;  // for subscriptions that last as long as the game runs

  // Binds a service only under its own class. To bind it under an interface, use
  // services.BindWithImplementation().
  template <class T, class... Arguments>
  T& Bind(Arguments&&... arguments) {
    return services.Bind(std::make_unique<T>(std::forward<Arguments>(arguments)...));
  }

  // Returns a service that an earlier binder has created. Throws an exception if there is none, because the
  // binders are then in the wrong order.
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

  // If the handler throws an exception, the exception is logged and the other handlers of the signal are
  // still called.
  template <class... Arguments, class Handler>
  void Listen(base::Signal<Arguments...>& signal, Handler handler,
              base::Caller caller = base::Caller::current()) {
    lasting.Listen(signal, std::move(handler), caller);
  }
  // Calls `callback` once, when all services that it has as parameters are ready.
  template <class Callback>
  void WhenReady(Callback callback) {
    lasting.Own(ProjectContext::AddCallback(std::move(callback)));
  }
};

}  // namespace core
