#include "core/services/context.h"

#include <algorithm>

namespace core {

ContextBase::~ContextBase() {
  _registry.UnregisterContext(*this);
  _isUnloaded = true;
  _waiting.Clear();
  _forwards.Clear();
  while (!_owned.empty()) _owned.pop_back();
}

void ContextBase::BindObject(TypeKey key, BoundObject object, bool isAnnounced) {
  if (_isUnloaded) return;
  if (!_map.emplace(key, object).second) throw EMultipleInstanceException(key.Name());
  _order.push_back(key);
  if (isAnnounced) TypeBound.Invoke(key);
  if (object.unload && std::ranges::find(_unloads, object.unload) == _unloads.end())
    _unloads.push_back(object.unload);
  if (!object.initialize || std::ranges::find(_initializes, object.initialize) != _initializes.end()) return;
  _initializes.push_back(object.initialize);
  if (_isInitialized) Start(*object.initialize);
}

void ContextBase::AddLazy(TypeKey key, MakeLazy make) {
  if (_map.contains(key) || _lazy.contains(key)) throw EMultipleInstanceException(key.Name());
  _lazy.emplace(key, std::move(make));
  TypeBound.Invoke(key);
}

void ContextBase::Unbind(TypeKey key) {
  _map.erase(key);
  _lazy.erase(key);
  std::erase(_order, key);
}

BoundObject ContextBase::Find(TypeKey key) {
  if (_isUnloaded) return {};
  if (const auto bound = _map.find(key); bound != _map.end()) return bound->second;
  const auto lazy = _lazy.find(key);
  if (lazy == _lazy.end()) return {};
  const BoundObject made = lazy->second();
  if (!made) return {};
  _lazy.erase(key);
  BindObject(key, made, false);
  return made;
}

std::vector<TypeKey> ContextBase::GetBoundTypes() const {
  std::vector<TypeKey> keys = _order;
  for (const auto& [key, make] : _lazy) keys.push_back(key);
  return keys;
}

void ContextBase::Initialize() {
  if (_isInitialized || _isUnloaded) return;
  _isInitialized = true;
  for (IEInitialize* object : std::vector(_initializes)) Start(*object);
  Initialized.Invoke(*this);
}

void ContextBase::Start(IEInitialize& object) {
  if (object.IsInitialized()) {
    ObjectInitialized.Invoke(object);
    return;
  }
  _forwards.Listen(object.Initialized, [this](IEInitialize& ready) { ObjectInitialized.Invoke(ready); });
  std::vector<TypeKey> dependencies = object.Dependencies();
  if (dependencies.empty()) {
    object.Initialize();
    return;
  }
  Keep(_registry.WaitFor(
      std::move(dependencies), [&object](auto) { object.Initialize(); }, false));
}

void ContextBase::Unload() {
  if (!_isInitialized || _isUnloaded) return;
  for (std::size_t i = 0; i < _unloads.size(); ++i)
    if (!_unloads[i]->IsUnloaded()) _unloads[i]->Unload();
  _waiting.Clear();
  _isUnloaded = true;
}

}  // namespace core
