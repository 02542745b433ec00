// Components that take their look from a module's theme by key. Where the key is known beforehand,
// color="@UiElements:toast_background" does the same without any of them; these are for keys that downloaded
// content may bring, for pictures and switches, and for colours that keep the alpha that they have.
//
//   <ThemedColorList>
//     <element graphic="#card" key="popup_background"/>
//     <element graphic="#title" key="popup_title" useAlpha="false"/>
//   </ThemedColorList>
//
// What a theme doesn't know stays as it is.
#pragma once

#include <algorithm>

#include "engine/controls/control.h"
#include "engine/draw/image.h"
#include "ui/themes/theme_manager.h"

namespace ui {

// Applies itself when it is enabled and whenever the theme has changed since.
class ThemedComponent : public engine::Component {
 public:
  void OnEnable() override;
  void OnDisable() override { _changed = {}; }
  void Apply();

 protected:
  virtual void OnApply(const ThemeManager& themes) = 0;

 private:
  base::Subscription _changed;
  int _theme = -1;  // that was applied last
};

// --- what a key does to its target

struct ThemedColorData {
  base::Ref<engine::Graphic> Graphic;
  std::string Key;
  bool UseAlpha = true;
  void Describe(engine::Fields& fields);  // graphic, key, useAlpha
  void Apply(const ThemeManager& themes) const;
  bool operator==(const ThemedColorData&) const = default;
};

struct ThemedSpriteData {
  base::Ref<engine::Image> Image;
  std::string Key;
  bool IsSetNativeSize = false;
  bool UsePPU = false;
  void Describe(engine::Fields& fields);  // image, key, setNativeSize, usePpu
  void Apply(const ThemeManager& themes) const;
  bool operator==(const ThemedSpriteData&) const = default;
};

// Shows an object, or enables that component of it.
struct ThemedStateData {
  base::Ref<engine::Node> Object;
  std::string Component;
  std::string Key;
  void Describe(engine::Fields& fields);  // object, component, key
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
    if (const auto found = std::ranges::find(_elements, element); found != _elements.end())
      _elements.erase(found);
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

// --- for one target: the first on its node or below, unless another is named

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

// The colours of a control's states; of two for one state the later counts.
struct ThemeButtonProperty {
  engine::ControlState State = engine::ControlState::Normal;
  std::string Key;
  bool UseAlpha = true;
  void Describe(engine::Fields& fields);  // state, key, useAlpha
};

class ThemedButton final : public ThemedComponent {
 public:
  void Describe(engine::Fields& fields) override;  // button, property

 protected:
  void OnApply(const ThemeManager& themes) override;

 private:
  base::Ref<engine::Control> _button;
  std::vector<ThemeButtonProperty> _properties;
};

}  // namespace ui
