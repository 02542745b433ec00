// Components that apply the themes of feature modules. Use them for pictures and on/off settings, and for
// colours that a downloaded pack may define. For any other colour, color="@UiElements:toast_background" in
// the layout is enough.
//
//   <ThemedColorList>
//     <element graphic="#card" key="popup_background"/>
//     <element graphic="#title" key="popup_title" useAlpha="false"/>
//   </ThemedColorList>
//
// If the theme doesn't have a key, the object stays unchanged.
#pragma once

#include <algorithm>

#include "engine/controls/control.h"
#include "engine/draw/image.h"
#include "ui/themes/theme_manager.h"

namespace ui {

// Applies the theme when the component is enabled and after each theme change.
class ThemedComponent : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override { _themeSubscription = {}; }
  void Apply();

 protected:
  virtual void OnApply(const ThemeManager& themes) = 0;

 private:
  base::Subscription _themeSubscription;
  int _theme = -1;  // the index of the theme that was applied last
};

// --- a key and the object that it changes

struct ThemedColorData {
  base::Ref<engine::Graphic> Graphic;
  std::string Key;
  bool UseAlpha = true;
  void Describe(engine::Fields& fields);  // Fields: graphic, key, useAlpha
  void Apply(const ThemeManager& themes) const;
  bool operator==(const ThemedColorData&) const = default;
};

struct ThemedSpriteData {
  base::Ref<engine::Image> Image;
  std::string Key;
  bool IsSetNativeSize = false;
  bool UsePPU = false;
  void Describe(engine::Fields& fields);  // Fields: image, key, setNativeSize, usePpu
  void Apply(const ThemeManager& themes) const;
  bool operator==(const ThemedSpriteData&) const = default;
};

// Shows or hides a node, depending on an on/off setting of the theme. If `Component` is set, only enables or
// disables the node's components of this type.
struct ThemedStateData {
  base::Ref<engine::Node> Object;
  std::string Component;
  std::string Key;
  void Describe(engine::Fields& fields);  // Fields: object, component, key
  void Apply(const ThemeManager& themes) const;
  bool operator==(const ThemedStateData&) const = default;
};

template <class Element>
class ThemedList final : public ThemedComponent {
 public:
  void Describe(engine::Fields& fields) override { fields("element", _elements); }
  const std::vector<Element>& Elements() const { return _elements; }
  void Add(Element element) {
    _elements.push_back(std::move(element));
    const ThemeManager* themes = ThemeManager::Instance();
    if (themes && IsActiveAndEnabled()) _elements.back().Apply(*themes);
  }
  void Remove(const Element& element) {
    if (const auto position = std::ranges::find(_elements, element); position != _elements.end())
      _elements.erase(position);
  }

 protected:
  void OnApply(const ThemeManager& themes) override {
    for (const Element& element : _elements) element.Apply(themes);
  }

 private:
  std::vector<Element> _elements;
};
using ThemedColorList = ThemedList<ThemedColorData>;
using ThemedSpriteList = ThemedList<ThemedSpriteData>;
using ThemedStateList = ThemedList<ThemedStateData>;

// --- components for a single object
//
// If the layout doesn't set the object, ThemedColor and ThemedSprite use the first one on their node or below
// it.

class ThemedColor final : public ThemedComponent {
 public:
  void Describe(engine::Fields& fields) override { _data.Describe(fields); }

 protected:
  void OnApply(const ThemeManager& themes) override;

 private:
  ThemedColorData _data;
};

class ThemedSprite final : public ThemedComponent {
 public:
  void Describe(engine::Fields& fields) override { _data.Describe(fields); }

 protected:
  void OnApply(const ThemeManager& themes) override;

 private:
  ThemedSpriteData _data;
};

// The colour of one state of a control. If a state is listed several times, the last entry is used.
struct ThemeButtonProperty {
  engine::ControlState State = engine::ControlState::Normal;
  std::string Key;
  bool UseAlpha = true;
  void Describe(engine::Fields& fields);  // Fields: state, key, useAlpha
};

class ThemedButton final : public ThemedComponent {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, property

 protected:
  void OnApply(const ThemeManager& themes) override;

 private:
  base::Ref<engine::Control> _button;
  std::vector<ThemeButtonProperty> _properties;
};

}  // namespace ui
