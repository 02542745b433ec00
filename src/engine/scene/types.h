// Registers the component types that layouts can create by name.
//
//   void RegisterTypes(Types& types) {        // modules with components have such a function
//     types.Add<Cell>("Cell");
//     types.Add<KillerCell, Cell>("KillerCell");   // KillerCell can be used where a Cell is expected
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

// Describes a component type. The engine only calls the per-frame functions whose flags are set, so no time
// is spent on empty ones. The other members show whether the type draws or takes part in the layout, without
// a slow dynamic cast.
struct TypeInfo {
  std::string name;
  std::unique_ptr<Component> (*make)() = nullptr;
  bool hasUpdate = false;
  bool hasLateUpdate = false;
  bool hasFollow = false;
  bool isGraphic = false;
  // These functions are null if the type doesn't implement the interface.
  ILayoutElement* (*asLayoutElement)(Component&) = nullptr;
  ILayoutGroup* (*asLayoutGroup)(Component&) = nullptr;
  ILayoutFitter* (*asLayoutFitter)(Component&) = nullptr;
};

template <class T>
const TypeInfo& TypeOf();

class Types {
 public:
  // Throws std::logic_error if the name is already registered.
  template <class T, class... Bases>
  void Add(std::string name) {
    const TypeInfo& type = TypeOf<T>();
    Add(type, std::move(name), {&TypeOf<Bases>()...});
  }
  // Returns null if no type has this name.
  const TypeInfo* Find(std::string_view name) const;
  // Returns the registered name, or the class name if the type isn't registered.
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
    return nullptr;  // a base class that can't be created itself
}

template <class Interface, class T>
auto CastTo() -> Interface* (*)(Component&) {
  if constexpr (std::is_base_of_v<Interface, T>)
    return [](Component& component) -> Interface* { return static_cast<T*>(&component); };
  else
    return nullptr;
}
}  // namespace detail

// Returns the description of T, which is constant and shared by all engines.
template <class T>
const TypeInfo& TypeOf() {
  using Hook = void (Component::*)();
  static const TypeInfo type{
      .name = base::UnqualifiedName(typeid(T)),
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
