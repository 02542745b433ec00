// Identifies a class at runtime. Services are stored and found by their TypeKey. A class and its base class
// have different keys.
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
  // Returns the key of the object's actual class, which may be derived from T.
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
