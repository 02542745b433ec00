// Holds services under their types, starts those that become ready by themselves, each after the
// services it depends on, and ends them together. What it owns is destroyed with it, last bound first.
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

  // Under the type T alone. A second object under one type is a programming error.
  template <class T>
  T& Bind(std::unique_ptr<T> object) {
    T& bound = Own(std::move(object));
    BindExisting<T>(bound);
    return bound;
  }

  // Under T and under its own class.
  template <class T, class Implementation>
  Implementation& BindWithImplementation(std::unique_ptr<Implementation> object) {
    Implementation& bound = Own(std::move(object));
    BindExisting<T>(bound);
    if constexpr (!std::is_same_v<T, Implementation>) BindExisting<Implementation>(bound);
    return bound;
  }

  // An object that lives elsewhere and at least as long: a component, or one that is bound already.
  template <class T>
  void BindExisting(T& object) {
    BindObject(TypeKey::Of<T>(), Describe(object), true);
  }

  // Made and bound, under `Keys` in this order and then its own class, once everything that `make`
  // takes as parameters is bound in some context, ready or not.
  template <class... Keys, class Make>
  void BindConstructed(Make make) {
    using Implementation = typename ServicesOf<Make>::Answer::element_type;
    Construct(std::move(make), &ContextBase::BindUnder<Implementation, Keys..., Implementation>);
  }

  // Made when it is first looked up. Announced at once.
  template <class T>
  void BindLazy(std::function<std::unique_ptr<T>()> make = [] { return std::make_unique<T>(); }) {
    if (!make) throw std::invalid_argument("getInstance");
    AddLazy(TypeKey::Of<T>(), [this, make = std::move(make)] {
      auto object = make();
      return object ? Describe(Own(std::move(object))) : BoundObject{};
    });
  }

  // It is found no more, but lives as long as the context: others may hold references to it.
  void Unbind(TypeKey key);

  template <class T>
  T* GetInstance() {
    return static_cast<T*>(Find(TypeKey::Of<T>()).object);
  }
  BoundObject Find(TypeKey key);
  std::vector<TypeKey> GetBoundTypes() const;

  // Starts what is bound; what is bound from now on starts at once.
  void Initialize() override;
  bool IsInitialized() const override { return _isInitialized; }
  // From now on nothing is found here, and nothing that still waits is called.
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
