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

#include "base/type_name.h"

namespace engine {

class Component;
class Graphic;
class ILayoutElement;
class ILayoutFitter;
class ILayoutGroup;

// Which per-frame hooks a type really has, so that a frame calls nothing empty; and whether it draws or
// takes part in layouts, so that a pass over a tree casts nothing dynamically.
struct TypeInfo {
  std::string name;
  std::unique_ptr<Component> (*make)() = nullptr;
  bool hasUpdate = false;
  bool hasLateUpdate = false;
  bool hasFollow = false;
  bool isGraphic = false;
  ILayoutElement* (*asLayoutElement)(Component&) = nullptr;  // none: it is not one
  ILayoutGroup* (*asLayoutGroup)(Component&) = nullptr;
  ILayoutFitter* (*asLayoutFitter)(Component&) = nullptr;
};

template <class T>
const TypeInfo& TypeOf();

class Types {
 public:
  // A name that is taken is a programming error.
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
  if constexpr (std::is_default_constructible_v<T>)
    return std::make_unique<T>();
  else
    return nullptr;  // a base that only others are made of
}

template <class Interface, class T>
auto CastTo() -> Interface* (*)(Component&) {
  if constexpr (std::is_base_of_v<Interface, T>)
    return [](Component& component) -> Interface* { return static_cast<T*>(&component); };
  else
    return nullptr;
}
}  // namespace detail

// A constant that describes T; the only thing about types that is shared between engines.
template <class T>
const TypeInfo& TypeOf() {
  using Hook = void (Component::*)();
  static const TypeInfo type{
      .name = base::PlainName(typeid(T)),
      .make = &detail::Make<T>,
      .hasUpdate = !std::is_same_v<decltype(&T::OnUpdate), Hook>,
      .hasLateUpdate = !std::is_same_v<decltype(&T::OnLateUpdate), Hook>,
      .hasFollow = !std::is_same_v<decltype(&T::OnFollow), Hook>,
      .isGraphic = std::is_base_of_v<Graphic, T>,
      .asLayoutElement = detail::CastTo<ILayoutElement, T>(),
      .asLayoutGroup = detail::CastTo<ILayoutGroup, T>(),
      .asLayoutFitter = detail::CastTo<ILayoutFitter, T>(),
  };
  return type;
}

}  // namespace engine
