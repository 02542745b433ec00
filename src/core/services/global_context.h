// Finds services by their type in all service containers, and can wait for services that don't exist yet.
//
//   if (auto* signals = registry.GetInstance<base::GlobalSignals>()) signals->ForceQuited.Invoke();
//   AddDisposable(registry.AddCallback([this](IConfigController& config) { Apply(config); }));
#pragma once

#include <functional>
#include <span>
#include <tuple>
#include <utility>
#include <vector>

#include "base/signal.h"
#include "core/services/initialize.h"
#include "core/services/type_key.h"

namespace core {

class ContextBase;

// A container's entry for a service. If the service is bound under several types, it has one entry for each.
struct BoundObject {
  void* object = nullptr;              // a T*, if it is bound under the type T
  IEInitialize* initialize = nullptr;  // the same object, or null if it needn't be started
  IEUnload* unload = nullptr;          // the same object, or null if it needn't be unloaded

  explicit operator bool() const { return object != nullptr; }
  bool IsReady() const { return object && (!initialize || initialize->IsInitialized()); }
};

// Determines from a function's parameters which services it needs, and calls it with them.
template <class Callable>
struct ServicesOf : ServicesOf<decltype(&Callable::operator())> {};
template <class Class, class Result, class... Services>
struct ServicesOf<Result (Class::*)(Services&...) const> {
  using ReturnType = Result;
  static std::vector<TypeKey> Keys() { return Types<Services...>(); }
  template <class Callable>
  static Result Call(Callable& callable, std::span<void* const> objects) {
    return [&]<std::size_t... I>(std::index_sequence<I...>) {
      return callable(*static_cast<Services*>(objects[I])...);
    }
    (std::index_sequence_for<Services...>());
  }
};
template <class Class, class Result, class... Services>
struct ServicesOf<Result (Class::*)(Services&...)> : ServicesOf<Result (Class::*)(Services&...) const> {};

enum class ServiceState { Bound, Ready };

class GlobalContext {
 public:
  GlobalContext() = default;
  GlobalContext(const GlobalContext&) = delete;
  GlobalContext& operator=(const GlobalContext&) = delete;

  // Returns null if no container has the service. If several have it, the oldest container wins.
  template <class T>
  T* GetInstance() const {
    return static_cast<T*>(Find(TypeKey::Of<T>()).object);
  }

  // Calls `callback` once, as soon as all services in its parameter list are ready. With
  // `ServiceState::Bound`, they only have to exist. The call may happen before this function returns. Destroy
  // the returned handle to stop waiting.
  template <class Callback>
  [[nodiscard]] base::Subscription AddCallback(Callback callback,
                                               ServiceState requiredState = ServiceState::Ready) {
    return WaitFor(
        ServicesOf<Callback>::Keys(),
        [callback = std::move(callback)](std::span<void* const> objects) mutable {
          ServicesOf<Callback>::Call(callback, objects);
        },
        requiredState);
  }

  using WhenFound = std::function<void(std::span<void* const>)>;
  [[nodiscard]] base::Subscription WaitFor(std::vector<TypeKey> keys, WhenFound whenFound,
                                           ServiceState requiredState);

  // Makes the container's services available to all code.
  void RegisterContext(ContextBase& context);
  bool UnregisterContext(const ContextBase& context);
  bool IsContextRegistered(const ContextBase& context) const;
  std::size_t ContextCount() const { return _contexts.size(); }

  BoundObject Find(TypeKey key) const;
  std::vector<TypeKey> GetBoundTypes() const;

  base::Signal<TypeKey> TypeBound;
  base::Signal<IEInitialize&> ObjectInitialized;

 private:
  struct Registration {
    ContextBase* context;
    base::Subscription typeBound;
    base::Subscription objectInitialized;
  };
  std::vector<Registration> _contexts;
};

}  // namespace core
