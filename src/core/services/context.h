// A service container, which stores services by type. Some services take time to get ready, so the container
// starts each service after the ones it depends on. When the container is destroyed, it also destroys the
// services that it owns, in reverse order.
//
//   context.Bind<IDataProvider>(std::make_unique<KeyValueDataProvider>(preferences));
//   context.BindConstructed<AdsManager>([](UserProfileManager& profile, VardAppController& app) {
//     return std::make_unique<AdsSudokuManager>(profile, app);
//   });
#pragma once

#include <memory>
#include <unordered_map>

#include "base/disposable.h"
#include "core/services/global_context.h"

namespace core {

class ContextBase : public IEInitialize, public IEUnload {
 public:
  explicit ContextBase(GlobalContext& registry) : _registry(registry) {}
  ContextBase(const ContextBase&) = delete;
  ContextBase& operator=(const ContextBase&) = delete;
  ~ContextBase() override;

  // Binds the object only under the type T. Throws an exception if another object is already bound under T.
  template <class T>
  T& Bind(std::unique_ptr<T> object) {
    T& bound = Own(std::move(object));
    BindExisting<T>(bound);
    return bound;
  }

  // Binds the object under T and under its own class.
  template <class T, class Implementation>
  Implementation& BindWithImplementation(std::unique_ptr<Implementation> object) {
    Implementation& bound = Own(std::move(object));
    BindExisting<T>(bound);
    if constexpr (!std::is_same_v<T, Implementation>) BindExisting<Implementation>(bound);
    return bound;
  }

  // Binds an object without taking ownership. It must live at least as long as this container. For example,
  // it can be a component, or an object that is already bound under another type.
  template <class T>
  void BindExisting(T& object) {
    BindObject(TypeKey::Of<T>(), Describe(object), true);
  }

  // Calls `make` to create a service as soon as all services in its parameter list are bound in any
  // container, even if they aren't ready yet. The new service is bound under `Keys`, in this order, and then
  // under its own class.
  template <class... Keys, class Make>
  void BindConstructed(Make make) {
    using Implementation = typename ServicesOf<Make>::Answer::element_type;
    Construct(std::move(make), &ContextBase::BindUnder<Implementation, Keys..., Implementation>);
  }

  // Creates the service when it is first requested, but raises TypeBound immediately.
  template <class T>
  void BindLazy(std::function<std::unique_ptr<T>()> make = [] { return std::make_unique<T>(); }) {
    if (!make) throw std::invalid_argument("getInstance");
    AddLazy(TypeKey::Of<T>(), [this, make = std::move(make)] {
      auto object = make();
      return object ? Describe(Own(std::move(object))) : BoundObject{};
    });
  }

  // After this call, the service can no longer be found. It is only destroyed together with the container,
  // because other objects may still have references to it.
  void Unbind(TypeKey key);

  template <class T>
  T* GetInstance() {
    return static_cast<T*>(Find(TypeKey::Of<T>()).object);
  }
  BoundObject Find(TypeKey key);
  std::vector<TypeKey> GetBoundTypes() const;

  // Starts all bound services, each as soon as the services it depends on are ready. Services that are bound
  // later are started in the same way.
  void Initialize() override;
  bool IsInitialized() const override { return _isInitialized; }
  // Unloads the services. After that, no service can be found in this container, and services that are still
  // waiting for others are neither created nor started. Does nothing if Initialize() hasn't been called.
  void Unload() override;
  bool IsUnloaded() const override { return _isUnloaded; }

  base::Signal<TypeKey> TypeBound;
  base::Signal<IEInitialize&> ObjectInitialized;

 private:
  using Owned = std::unique_ptr<void, void (*)(void*)>;
  using MakeLazy = std::function<BoundObject()>;

  template <class T>
  T& Own(std::unique_ptr<T> object) {
    if (!object) throw std::invalid_argument("obj");
    T& owned = *object;
    _owned.push_back(Owned(object.release(), [](void* it) {
      const std::unique_ptr<T> ending(static_cast<T*>(it));
      if constexpr (std::is_polymorphic_v<T>)
        if (auto* disposable = dynamic_cast<base::DisposableObject*>(ending.get())) disposable->Dispose();
    }));
    return owned;
  }
  template <class T>
  static BoundObject Describe(T& object) {
    if constexpr (std::is_polymorphic_v<T>)
      return {&object, dynamic_cast<IEInitialize*>(&object), dynamic_cast<IEUnload*>(&object)};
    else
      return {&object};
  }

  template <class Make, class Binding>
  void Construct(Make make, Binding bind) {
    auto construct = [this, bind, make = std::move(make)](std::span<void* const> arguments) mutable {
      (this->*bind)(Own(ServicesOf<Make>::Call(make, arguments)));
    };
    Keep(_registry.WaitFor(ServicesOf<Make>::Keys(), std::move(construct), true));
  }
  template <class T, class... Keys>
  void BindUnder(T& object) {
    (BindExisting<Keys>(object), ...);
  }

  void BindObject(TypeKey key, BoundObject object, bool isAnnounced);
  void AddLazy(TypeKey key, MakeLazy make);
  void Start(IEInitialize& object);
  void Keep(base::Subscription waiting) { _waiting.Own(std::move(waiting)); }

  GlobalContext& _registry;
  std::vector<Owned> _owned;
  std::unordered_map<TypeKey, BoundObject> _map;
  std::vector<TypeKey> _order;
  std::unordered_map<TypeKey, MakeLazy> _lazy;
  std::vector<IEInitialize*> _initializes;
  std::vector<IEUnload*> _unloads;
  base::Scope _waiting;
  base::Scope _forwards;
  bool _isInitialized = false;
  bool _isUnloaded = false;
};

}  // namespace core
