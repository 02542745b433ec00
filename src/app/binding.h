// What a binder gets: the container to fill, and whatever earlier binders have put into it. A binder makes
// the services of one module; which follows which stands at the end of wave_one.cpp, wave_two.cpp and
// wave_three.cpp.
//
//   void BindStatistics(Binding& project) {
//     project.Bind<DefaultStatisticsProvider>(project.Get<core::DbProvider>());
//   }
#pragma once

#include <span>

#include "app/start_options.h"
#include "core/saves/data_path_provider.h"
#include "core/services/project_context.h"

namespace app {

struct Binding {
  engine::Engine& engine;
  const StartOptions& options;
  core::ContextBase& services;
  std::vector<base::Subscription>& lasting;  // as long as the game runs

  // Under its own class. For an interface see services.BindWithImplementation.
  template <class T, class... Arguments>
  T& Bind(Arguments&&... arguments) {
    return services.Bind(std::make_unique<T>(std::forward<Arguments>(arguments)...));
  }

  // Of an earlier binder: it is an error of the order when there is none.
  template <class T>
  T& Get() const {
    return core::ProjectContext::Get<T>();
  }
  base::Path SaveFile(std::string_view name) const {
    return Get<core::SaveDataPathProvider>().GetFilePath(name);
  }

  template <class... Arguments, class Handler>
  void Listen(base::Signal<Arguments...>& signal, Handler handler) {
    lasting.push_back(signal.Subscribe(std::move(handler)));
  }
  // Once, when the services that the callback names are ready.
  template <class Callback>
  void WhenReady(Callback callback) {
    lasting.push_back(core::ProjectContext::AddCallback(std::move(callback)));
  }
};

using Binder = void (*)(Binding&);

std::span<const Binder> WaveOne();    // at once: what talks to the system and must be awaited
std::span<const Binder> WaveTwo();    // with the player's consent: what all features stand on
std::span<const Binder> WaveThree();  // with the remote configuration and the test groups: the features

}  // namespace app
