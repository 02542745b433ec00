// Names a class at run time: services are bound, found and awaited under such keys. A key is equal
// only to that of the identical class, never to that of a base.
#pragma once

#include <functional>
#include <string>
#include <typeindex>

namespace core {

class TypeKey {
 public:
  template <class T>
  static TypeKey Of() {
    return TypeKey(typeid(T));
  }
  // The key of the object's own class, not of the reference.
  template <class T>
  static TypeKey OfObject(const T& object) {
    return TypeKey(typeid(object));
  }

  std::string Name() const;       // "game::LevelProviders"
  std::string ShortName() const;  // "LevelProviders"

  friend bool operator==(TypeKey, TypeKey) = default;

 private:
  friend std::hash<TypeKey>;
  explicit TypeKey(std::type_index index) : _index(index) {}

  std::type_index _index;
};

}  // namespace core

template <>
struct std::hash<core::TypeKey> {
  std::size_t operator()(core::TypeKey key) const { return key._index.hash_code(); }
};
