// The registry of contexts: where a service is looked up by its type, and where code waits for
// services that do not exist yet.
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

// A bound object as one of its keys sees it.
struct BoundObject {
  void* object = nullptr;              // a T* under the key of T
  IEInitialize* initialize = nullptr;  // the same object, if it becomes ready by itself
  IEUnload* unload = nullptr;          // the same object, if it wants to hear of its context's end

  explicit operator bool() const { return object != nullptr; }
  bool IsReady() const { return object && (!initialize || initialize->IsInitialized()); }
};

// The services that a callable takes by reference, found from its parameters.
template <class Callable>
struct ServicesOf : ServicesOf<decltype(&Callable::operator())> {};
template <class Class, class Result, class... Services>
struct ServicesOf<Result (Class::*)(Services&...) const> {
  using Answer = Result;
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

class GlobalContext {
 public:
  GlobalContext() = default;
  GlobalContext(const GlobalContext&) = delete;
  GlobalContext& operator=(const GlobalContext&) = delete;

  // None when no context has it; the context that was registered first wins.
  template <class T>
  T* GetInstance() const {
    return static_cast<T*>(Find(TypeKey::Of<T>()).object);
  }

  // Calls back once, with the services that the callback names as parameters, when all are bound and
  // ready; at once, before this returns, when they are. The handle ends the waiting.
  template <class Callback>
  [[nodiscard]] base::Subscription AddCallback(Callback callback, bool onlyBinding = false) {
    return WaitFor(
        ServicesOf<Callback>::Keys(),
        [callback = std::move(callback)](std::span<void* const> objects) mutable {
          ServicesOf<Callback>::Call(callback, objects);
        },
        onlyBinding);
  }

  using WhenFound = std::function<void(std::span<void* const>)>;
  [[nodiscard]] base::Subscription WaitFor(std::vector<TypeKey> keys, WhenFound whenFound, bool onlyBinding);

  // Announces what the context has already. The context must outlive its registration.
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
