/*
 * Stores services under type keys, either as finished objects or as factories that run on the
 * first lookup. Each binding raises TypeBound, which a registry passes on to waiting requests.
 * Initialize() starts the services bound so far, and from then on BindObject() starts new ones
 * itself. Once unloaded, a container finds nothing and ignores new objects.
 */
#include "core/services/context.h"

#include <algorithm>

namespace core {

namespace {
// Returns true if the list didn't contain the service yet.
template <class Service>
bool AddIfMissing(std::vector<Service*>& services, Service* service) {
  if (std::ranges::find(services, service) != services.end()) return false;
  services.push_back(service);
  return true;
}
}  // namespace

ContextBase::~ContextBase() {
  _registry.UnregisterContext(*this);
  _isUnloaded = true;
  // Both scopes hold callbacks that refer to services, so they are cleared while the services
  // still exist. The loop then destroys the newest service first, because it may hold references
  // to older ones.
  _pendingRequests.Clear();
  _forwardedSignals.Clear();
  while (!_owned.empty()) _owned.pop_back();
}

void ContextBase::BindObject(TypeKey key, BoundObject object, TypeBoundSignal signal) {
  if (_isUnloaded) return;
  const bool isNewKey = _boundObjects.emplace(key, object).second;
  if (!isNewKey) throw EMultipleInstanceException(key.Name());
  _bindingOrder.push_back(key);
  // The entry is already stored, so handlers can look the service up at once. They may also bind
  // further services before this one reaches the lists below.
  if (signal == TypeBoundSignal::Raise) TypeBound.Invoke(key);
  if (object.unload) AddIfMissing(_unloadableServices, object.unload);
  // A service bound under an interface and its own class gets here twice. It is listed and started
  // only the first time, because a second EInitializeBase::Initialize() would throw.
  const bool isNewStartable = object.initialize && AddIfMissing(_startableServices, object.initialize);
  if (isNewStartable && _isInitialized) StartService(*object.initialize);
}

void ContextBase::BindFactory(TypeKey key, CreateService create) {
  if (_boundObjects.contains(key) || _factories.contains(key)) throw EMultipleInstanceException(key.Name());
  _factories.emplace(key, std::move(create));
  TypeBound.Invoke(key);
}

void ContextBase::Unbind(TypeKey key) {
  _boundObjects.erase(key);
  _factories.erase(key);
  std::erase(_bindingOrder, key);
}

BoundObject ContextBase::FindOrCreate(TypeKey key) {
  if (_isUnloaded) return {};
  if (const auto bound = _boundObjects.find(key); bound != _boundObjects.end()) return bound->second;
  const auto factory = _factories.find(key);
  if (factory == _factories.end()) return {};
  const BoundObject created = factory->second();
  // A factory that returned null stays stored, so the next lookup runs it again.
  if (!created) return {};
  _factories.erase(key);
  BindObject(key, created, TypeBoundSignal::Skip);  // BindFactory() has already raised it
  return created;
}

std::vector<TypeKey> ContextBase::GetBoundTypes() const {
  std::vector<TypeKey> keys = _bindingOrder;
  for (const auto& [key, create] : _factories) keys.push_back(key);
  return keys;
}

void ContextBase::Initialize() {
  if (_isInitialized || _isUnloaded) return;
  _isInitialized = true;
  // Loops over a copy, because starting a service can bind others and grow the list. BindObject()
  // starts those, since _isInitialized is already set.
  for (IEInitialize* object : std::vector(_startableServices)) StartService(*object);
  Initialized.Invoke(*this);
}

void ContextBase::StartService(IEInitialize& service) {
  // Such a service won't raise Initialized again, so its readiness is announced here.
  if (service.IsInitialized()) {
    ObjectInitialized.Invoke(service);
    return;
  }
  // Must come before Initialize(), which may make the service ready immediately; the signal would
  // otherwise be missed.
  _forwardedSignals.Listen(service.Initialized,
                           [this](IEInitialize& initialized) { ObjectInitialized.Invoke(initialized); });
  std::vector<TypeKey> dependencies = service.Dependencies();
  if (dependencies.empty()) {
    service.Initialize();
    return;
  }
  const auto initialize = [&service](auto) { service.Initialize(); };
  _pendingRequests.Own(_registry.WaitFor(std::move(dependencies), initialize, ServiceState::Ready));
}

void ContextBase::Unload() {
  if (!_isInitialized || _isUnloaded) return;
  // Uses an index because Unload() may bind services and grow the list. _isUnloaded is set only at
  // the end, so services can still find each other while they unload.
  for (std::size_t i = 0; i < _unloadableServices.size(); ++i)
    if (!_unloadableServices[i]->IsUnloaded()) _unloadableServices[i]->Unload();
  _pendingRequests.Clear();
  _isUnloaded = true;
}

}  // namespace core
