// The component types by name: what layouts can make, and what a template of a base type may hold.
//
//   void RegisterTypes(Types& types) {        // one plain function for each module
//     types.Add<Cell>("Cell");
//     types.Add<KillerCell, Cell>("KillerCell");   // a KillerCell is found where a Cell is asked for
//   }
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <vector>

namespace engine {

class Component;

// Which per-frame hooks a type really has, so that a frame calls nothing empty.
struct TypeInfo {
  std::string name;
  std::unique_ptr<Component> (*make)() = nullptr;
  bool hasUpdate = false;
  bool hasLateUpdate = false;
};

template <class T>
const TypeInfo& TypeOf();

class Types {
 public:
  template <class T, class... Bases>
  void Add(std::string name) {
    const TypeInfo& type = TypeOf<T>();
    Add(type, std::move(name), {&TypeOf<Bases>()...});
  }
  // None when nobody registered that name.
  const TypeInfo* Find(std::string_view name) const;
  // The name that it was registered with, or its plain one.
  std::string_view NameOf(const TypeInfo& type) const;
  bool Is(const TypeInfo& type, const TypeInfo& base) const;

 private:
  void Add(const TypeInfo& type, std::string name, std::vector<const TypeInfo*> bases);
  std::unordered_map<std::string, const TypeInfo*> _byName;
  std::unordered_map<const TypeInfo*, std::string> _names;
  std::unordered_map<const TypeInfo*, std::vector<const TypeInfo*>> _bases;
};

namespace detail {
template <class T>
std::unique_ptr<Component> Make() {
  if constexpr (std::is_abstract_v<T>)
    return nullptr;
  else
    return std::make_unique<T>();
}
TypeInfo MakeTypeInfo(const std::type_info& type, std::unique_ptr<Component> (*make)(), bool hasUpdate,
                      bool hasLateUpdate);
}  // namespace detail

// A constant that describes T; the only thing about types that is shared between engines.
template <class T>
const TypeInfo& TypeOf() {
  using Hook = void (Component::*)();
  static const TypeInfo type =
      detail::MakeTypeInfo(typeid(T), &detail::Make<T>, !std::is_same_v<decltype(&T::OnUpdate), Hook>,
                           !std::is_same_v<decltype(&T::OnLateUpdate), Hook>);
  return type;
}

}  // namespace engine
