// A service container, which stores services by type. It starts each service after the ones it depends on,
// and destroys the services that it owns in reverse order.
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

// How to add a service:
//   Bind                    it can be found by one type
//   BindWithImplementation  it can be found by an interface and by its own class
//   BindExisting            another object owns it
//   BindConstructed         it is created as soon as the services it needs exist
//   BindLazy                it is created when it is first requested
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

  // Binds an object without taking ownership. It must live at least as long as this container.
  template <class T>
  void BindExisting(T& object) {
    BindObject(TypeKey::Of<T>(), MakeBoundObject(object), TypeBoundSignal::Raise);
  }

  // Creates a service as soon as all services in the parameter list of `create` are bound, even if they
  // aren't ready yet. The new service is bound under `Interfaces` and under its own class.
  template <class... Interfaces, class Create>
  void BindConstructed(Create create) {
    const auto createAndBind = [this, create = std::move(create)](std::span<void* const> arguments) {
      auto& service = Own(ServicesOf<Create>::Call(create, arguments));
      (BindExisting<Interfaces>(service), ...);
      BindExisting(service);
    };
    _pendingRequests.Own(_registry.WaitFor(ServicesOf<Create>::Keys(), createAndBind, ServiceState::Bound));
  }

  // Creates the service when it is first requested.
  template <class T>
  void BindLazy(std::function<std::unique_ptr<T>()> create = [] { return std::make_unique<T>(); }) {
    if (!create) throw std::invalid_argument("getInstance");
    BindFactory(TypeKey::Of<T>(), [this, create = std::move(create)] {
      auto object = create();
      return object ? MakeBoundObject(Own(std::move(object))) : BoundObject{};
    });
  }

  // After this call, the service can no longer be found under this key. It isn't destroyed yet, because other
  // objects may still have references to it.
  void Unbind(TypeKey key);

  template <class T>
  T* GetInstance() {
    return static_cast<T*>(FindOrCreate(TypeKey::Of<T>()).object);
  }
  BoundObject FindOrCreate(TypeKey key);
  std::vector<TypeKey> GetBoundTypes() const;

  // Starts all services, each as soon as the ones it depends on are ready. This also applies to services that
  // are bound later.
  void Initialize() override;
  bool IsInitialized() const override { return _isInitialized; }
  // Unloads the services, so that they can no longer be found. Does nothing if Initialize() hasn't been
  // called.
  void Unload() override;
  bool IsUnloaded() const override { return _isUnloaded; }

  base::Signal<TypeKey> TypeBound;
  base::Signal<IEInitialize&> ObjectInitialized;

 private:
  using OwnedObject = std::unique_ptr<void, void (*)(void*)>;
  using CreateService = std::function<BoundObject()>;
  enum class TypeBoundSignal { Raise, Skip };

  template <class T>
  T& Own(std::unique_ptr<T> object) {
    if (!object) throw std::invalid_argument("obj");
    T& owned = *object;
    _owned.push_back(OwnedObject(object.release(), [](void* pointer) {
      const std::unique_ptr<T> owner(static_cast<T*>(pointer));
      if constexpr (std::is_polymorphic_v<T>)
        if (auto* disposable = dynamic_cast<base::DisposableObject*>(owner.get())) disposable->Dispose();
    }));
    return owned;
  }
  template <class T>
  static BoundObject MakeBoundObject(T& object) {
    if constexpr (std::is_polymorphic_v<T>)
      return {&object, dynamic_cast<IEInitialize*>(&object), dynamic_cast<IEUnload*>(&object)};
    else
      return {&object};
  }

  void BindObject(TypeKey key, BoundObject object, TypeBoundSignal signal);
  void BindFactory(TypeKey key, CreateService create);
  void StartService(IEInitialize& service);

  GlobalContext& _registry;
  std::vector<OwnedObject> _owned;
  std::unordered_map<TypeKey, BoundObject> _boundObjects;
  std::vector<TypeKey> _bindingOrder;
  std::unordered_map<TypeKey, CreateService> _factories;
  std::vector<IEInitialize*> _startableServices;
  std::vector<IEUnload*> _unloadableServices;
  base::Scope _pendingRequests;
  base::Scope _forwardedSignals;
  bool _isInitialized = false;
  bool _isUnloaded = false;
};

}  // namespace core
