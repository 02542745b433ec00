// What a binder gets: the container to fill, and whatever earlier binders have put into it. A binder makes
// the services of one module; app/start_order.cpp says which follows which.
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
  base::Scope& lasting;  // as long as the game runs

  // Under its own class. For an interface see services.BindWithImplementation.
  template <class T, class... Arguments>
  T& Bind(Arguments&&... arguments) {
    return services.Bind(std::make_unique<T>(std::forward<Arguments>(arguments)...));
  }

  // Of an earlier binder: it is an error of the order when there is none.
  template <class T>
  T& Get() const {
    return ProjectContext::Get<T>();
  }
  // Of a feature that may be switched off.
  template <class T>
  T* GetInstance() const {
    return ProjectContext::GetInstance<T>();
  }
  base::Path SaveFile(std::string_view name) const { return Get<SaveDataPathProvider>().GetFilePath(name); }

  // What the handler throws is logged, and the signal's other listeners are still called.
  template <class... Arguments, class Handler>
  void Listen(base::Signal<Arguments...>& signal, Handler handler,
              base::Caller caller = base::Caller::current()) {
    lasting.Listen(signal, std::move(handler), caller);
  }
  // Once, when the services that the callback names are ready.
  template <class Callback>
  void WhenReady(Callback callback) {
    lasting.Own(ProjectContext::AddCallback(std::move(callback)));
  }
};

}  // namespace core
