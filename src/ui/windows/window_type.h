// Describes a type of window: its name, how to create such a window and how to recognise one.
#pragma once

#include <memory>
#include <string>
#include <type_traits>

#include "engine/scene/types.h"
#include "ui/windows/window.h"

namespace ui {

struct WindowType {
  std::string name;
  std::unique_ptr<IWindowController> (*make)() = nullptr;  // for a controller with a separate view
  const engine::TypeInfo* component = nullptr;             // for a window that is its own view
  bool (*matches)(const IWindowController&) = nullptr;     // whether a window has this type or a derived one
};

template <class T>
const WindowType& WindowTypeOf() {
  static const WindowType type = [] {
    WindowType newType{base::UnqualifiedName(typeid(T))};
    newType.matches = [](const IWindowController& window) {
      return dynamic_cast<const T*>(&window) != nullptr;
    };
    if constexpr (std::is_base_of_v<engine::Component, T>)
      newType.component = &engine::TypeOf<T>();
    else if constexpr (std::is_default_constructible_v<T>)
      newType.make = []() -> std::unique_ptr<IWindowController> { return std::make_unique<T>(); };
    return newType;
  }();
  return type;
}

}  // namespace ui
