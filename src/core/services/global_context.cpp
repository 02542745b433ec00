/*
 * Searches the registered containers in order and passes their signals on as its own. A request
 * looks up its keys one after another and stops at the first one that isn't available. It then
 * waits for that key to be bound or that service to become ready, and starts over. Once everything
 * is found, it calls its callback and stays idle.
 */
#include "core/services/global_context.h"

#include <algorithm>

#include "core/services/context.h"

namespace core {

namespace {
// Waits until all requested services are available. When a missing one becomes available, all of them are
// looked up again, because others may have been removed in the meantime.
class PendingRequest final : public base::Subscription::Link {
 public:
  PendingRequest(GlobalContext& registry, std::vector<TypeKey> keys, GlobalContext::WhenFound whenFound,
                 ServiceState requiredState)
      : _registry(registry),
        _keys(std::move(keys)),
        _whenFound(std::move(whenFound)),
        _requiredState(requiredState) {}

  void Start() {
    _typeBound = _registry.TypeBound.Subscribe([this](TypeKey key) {
      // _whenFound is tested first because it is null after a complete lookup, when _missingIndex
      // equals _keys.size() and is no longer a valid index.
      if (_whenFound && key == _keys[_missingIndex]) LookUpServices();
    });
    // Covers services that were bound before the subscription, so the callback may already run
    // here.
    LookUpServices();
  }

  void End(bool) override {
    _whenFound = nullptr;
    _typeBound = {};
    _serviceInitialized = {};
  }

 private:
  // If the first of two keys is found and the second is missing, _missingIndex stays at 1. Only a
  // TypeBound for the second key then triggers a new lookup, which checks the first key again.
  void LookUpServices() {
    _serviceInitialized = {};
    std::vector<void*> objects;
    for (_missingIndex = 0; _missingIndex < _keys.size(); ++_missingIndex) {
      const BoundObject found = _registry.Find(_keys[_missingIndex]);
      if (!found) return;
      if (_requiredState == ServiceState::Ready && !found.IsReady()) {
        // `initialize` can't be null here, because IsReady() is true for a found service that
        // needn't be started.
        _serviceInitialized = found.initialize->Initialized.Subscribe([this](IEInitialize&) {
          if (_whenFound) LookUpServices();
        });
        return;
      }
      objects.push_back(found.object);
    }
    // The callback may destroy this object, so don't use any member after it.
    const GlobalContext::WhenFound whenFound = std::exchange(_whenFound, nullptr);
    _typeBound = {};
    whenFound(objects);
  }

  GlobalContext& _registry;
  std::vector<TypeKey> _keys;
  GlobalContext::WhenFound _whenFound;
  ServiceState _requiredState;
  std::size_t _missingIndex = 0;
  base::Subscription _typeBound;
  base::Subscription _serviceInitialized;
};
}  // namespace

base::Subscription GlobalContext::WaitFor(std::vector<TypeKey> keys, WhenFound whenFound,
                                          ServiceState requiredState) {
  auto request =
      std::make_unique<PendingRequest>(*this, std::move(keys), std::move(whenFound), requiredState);
  request->Start();
  return base::Subscription(std::move(request));
}

void GlobalContext::RegisterContext(ContextBase& context) {
  if (IsContextRegistered(context)) throw EMultipleContextException(TypeKey::OfObject(context).ShortName());
  // The registration holds both subscriptions, so erasing it in UnregisterContext() also ends the
  // forwarding.
  _contexts.push_back({&context, context.TypeBound.Subscribe([this](TypeKey key) { TypeBound.Invoke(key); }),
                       context.ObjectInitialized.Subscribe(
                           [this](IEInitialize& object) { ObjectInitialized.Invoke(object); })});
  // Types bound before the registration were not forwarded. AttachedContext, for example, fills
  // its container first, so requests waiting for those types are woken here.
  for (const TypeKey key : context.GetBoundTypes()) TypeBound.Invoke(key);
}

// Returns false if the container wasn't registered, for example because its AttachedContext was
// never started. The destructor of ContextBase can therefore call this for every container.
bool GlobalContext::UnregisterContext(const ContextBase& context) {
  return std::erase_if(_contexts, [&](const Registration& registration) {
           return registration.context == &context;
         }) > 0;
}

bool GlobalContext::IsContextRegistered(const ContextBase& context) const {
  return std::ranges::any_of(
      _contexts, [&](const Registration& registration) { return registration.context == &context; });
}

BoundObject GlobalContext::Find(TypeKey key) const {
  // Uses an index because a lookup may run a factory, and that could register another container
  // and move the elements.
  for (std::size_t i = 0; i < _contexts.size(); ++i)
    if (const BoundObject found = _contexts[i].context->FindOrCreate(key)) return found;
  return {};
}

// A key that is bound in several containers appears once for each of them.
std::vector<TypeKey> GlobalContext::GetBoundTypes() const {
  std::vector<TypeKey> keys;
  for (const Registration& registration : _contexts) {
    const auto types = registration.context->GetBoundTypes();
    keys.insert(keys.end(), types.begin(), types.end());
  }
  return keys;
}

}  // namespace core
