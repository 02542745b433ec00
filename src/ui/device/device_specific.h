// Values that differ between phones, tablets held upright and tablets held on their side, and components that
// give their node the right ones, also when the screen turns.
//
//   <DeviceSpecificLayoutGroupComponent>
//     <phone spacing="8"/> <tabletPortrait spacing="12"/> <tabletLandscape spacing="20" padding="24"/>
//   </DeviceSpecificLayoutGroupComponent>
//
// Phones squatter than 2:1 have less room; `shortPhone` says what differs there.
//
//   DeviceSpecificFloat _height;                                // in any component; _height.Value()
//   <MyPanel> <height phone="52" tabletPortrait="60" tabletLandscape="60"/> </MyPanel>
#pragma once

#include "core/device/screen_utils.h"
#include "engine/canvas/groups.h"
#include "ui/windows/windows_manager.h"

namespace ui {

template <class T>
struct DeviceSpecificValue {
  T phone{};  // also on its side
  T shortPhone{};
  T tabletPortrait{};
  T tabletLandscape{};

  const T& Value() const {
    if (!core::ScreenUtils::IsTablet()) return core::ScreenUtils::IsShortPhone() ? shortPhone : phone;
    return core::ScreenUtils::IsLandscape() ? tabletLandscape : tabletPortrait;
  }
  void Describe(engine::Fields& fields) {
    fields("phone", phone);
    // What is not said of short phones is as on others.
    fields("phone", shortPhone);
    fields("shortPhone", shortPhone);
    fields("tabletPortrait", tabletPortrait);
    fields("tabletLandscape", tabletLandscape);
  }
};
using DeviceSpecificFloat = DeviceSpecificValue<float>;
using DeviceSpecificInt = DeviceSpecificValue<int>;
using DeviceSpecificVector2 = DeviceSpecificValue<base::Vec2>;

// Hears when the windows manager turned with the screen: the one that its node stands in, or else the
// scene's.
class DeviceSpecificComponent : public engine::Component {
 public:
  void OnCreate() override;

 protected:
  virtual void OnAwake() {}
  virtual void OnOrientationChanged(VardScreenOrientation /*orientation*/) {}
};

// --- what can be given to a node

struct LayoutElementSettings {
  base::Vec2 min{-1, -1};  // −1: not set
  base::Vec2 preferred{-1, -1};
  base::Vec2 flexible{-1, -1};
  int priority = 0;
  void Describe(engine::Fields& fields);
  void Apply(engine::Node& node) const;
};

struct LayoutGroupSettings {
  float spacing = 0;
  base::Insets padding;
  engine::LinearLayout::Flags control{true, true};
  engine::LinearLayout::Flags expand;
  void Describe(engine::Fields& fields);  // …, controlWidth, controlHeight, expandWidth, expandHeight
  void Apply(engine::Node& node) const;
};

// Everything that a grid has.
struct GridSettings {
  engine::Grid grid;
  void Describe(engine::Fields& fields) { grid.Describe(fields); }
  void Apply(engine::Node& node) const;
};

struct RectTransformSettings {
  base::Vec2 anchorMin{0.5f, 0.5f};
  base::Vec2 anchorMax{0.5f, 0.5f};
  base::Vec2 pivot{0.5f, 0.5f};
  base::Vec2 size;  // added to the parent's on an axis that the anchors fill
  base::Vec2 position;
  void Describe(engine::Fields& fields);
  void Apply(engine::Node& node) const;
};

struct ScaleSettings {
  base::Vec2 scale{1, 1};
  void Describe(engine::Fields& fields) { fields("scale", scale); }
  void Apply(engine::Node& node) const { node.SetScale(scale); }
};

// A node without what the settings are for stays as it is.
template <class Settings>
class DeviceSpecificApplier final : public DeviceSpecificComponent {
 public:
  void Describe(engine::Fields& fields) override { _value.Describe(fields); }

 protected:
  void OnAwake() override { _value.Value().Apply(node()); }
  void OnOrientationChanged(VardScreenOrientation) override { _value.Value().Apply(node()); }

 private:
  DeviceSpecificValue<Settings> _value;
};
using DeviceSpecificLayoutElementComponent = DeviceSpecificApplier<LayoutElementSettings>;
using DeviceSpecificLayoutGroupComponent = DeviceSpecificApplier<LayoutGroupSettings>;
using DeviceSpecificGridLayoutGroup = DeviceSpecificApplier<GridSettings>;
using DeviceSpecificRectTransformComponent = DeviceSpecificApplier<RectTransformSettings>;
using DeviceSpecificScaleComponent = DeviceSpecificApplier<ScaleSettings>;

// Keeps the height that was designed, in pixels of the reference screen, whatever the proportions of this
// one: of the node's layout element, or else of the node.
class ResolutionDependedObject final : public DeviceSpecificComponent {
 protected:
  void OnAwake() override;
  void OnOrientationChanged(VardScreenOrientation) override { Rescale(); }

 private:
  void Rescale();
  base::Vec2 _designed;  // minimum and preferred height, or twice the node's
};

}  // namespace ui
