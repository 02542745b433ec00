// Values that differ between phones, tablets in portrait orientation and tablets in landscape orientation.
// The components in this file apply them to their node, and update them when the screen rotates.
//
//   <DeviceSpecificLayoutGroupComponent>
//     <phone spacing="8"/> <tabletPortrait spacing="12"/> <tabletLandscape spacing="20" padding="24"/>
//   </DeviceSpecificLayoutGroupComponent>
//
// `shortPhone` overrides the phone's values on phones with a shorter screen, see ScreenUtils::IsShortPhone.
//
// Other components can have device-specific fields:
//
//   DeviceSpecificFloat _height;  // use _height.Value()
//   <MyPanel> <height phone="52" tabletPortrait="60" tabletLandscape="60"/> </MyPanel>
#pragma once

#include "core/device/screen_utils.h"
#include "engine/canvas/groups.h"
#include "ui/windows/windows_manager.h"

namespace ui {

template <class T>
struct DeviceSpecificValue {
  T phone{};  // used in both orientations
  T shortPhone{};
  T tabletPortrait{};
  T tabletLandscape{};

  const T& Value() const {
    if (!core::ScreenUtils::IsTablet()) return core::ScreenUtils::IsShortPhone() ? shortPhone : phone;
    return core::ScreenUtils::IsLandscape() ? tabletLandscape : tabletPortrait;
  }
  void Describe(engine::Fields& fields) {
    fields("phone", phone);
    // Read `phone` into `shortPhone` first, so that short phones use all values that `shortPhone` doesn't
    // override.
    fields("phone", shortPhone);
    fields("shortPhone", shortPhone);
    fields("tabletPortrait", tabletPortrait);
    fields("tabletLandscape", tabletLandscape);
  }
};
using DeviceSpecificFloat = DeviceSpecificValue<float>;
using DeviceSpecificInt = DeviceSpecificValue<int>;
using DeviceSpecificVector2 = DeviceSpecificValue<base::Vec2>;

// The base class of components that react when the screen rotates.
class DeviceSpecificComponent : public engine::Component {
 public:
  void OnCreate() override;

 protected:
  virtual void OnAwake() {}
  virtual void OnOrientationChanged(VardScreenOrientation /*orientation*/) {}
};

// --- settings that can be applied to a node

struct LayoutElementSettings {
  base::Vec2 min{-1, -1};  // −1 means not set
  base::Vec2 preferred{-1, -1};
  base::Vec2 flexible{-1, -1};
  int priority = 0;
  void Describe(engine::Fields& fields);
  void Apply(engine::Node& node) const;
};

struct LayoutGroupSettings {
  float spacing = 0;
  base::Insets padding;
  engine::LinearLayoutSettings::Flags resizesChildren{true, true};
  engine::LinearLayoutSettings::Flags expand;
  // Fields: spacing, padding, controlWidth, controlHeight, expandWidth, expandHeight
  void Describe(engine::Fields& fields);
  void Apply(engine::Node& node) const;
};

// Turns a Column into a row, or a Row into a column.
struct AxisSettings {
  bool isHorizontal = false;
  void Describe(engine::Fields& fields) { fields("horizontal", isHorizontal); }
  void Apply(engine::Node& node) const;
};

struct GridSettings : engine::GridSettings {
  void Apply(engine::Node& node) const;
};

struct RectTransformSettings {
  base::Vec2 anchorMin{0.5f, 0.5f};
  base::Vec2 anchorMax{0.5f, 0.5f};
  base::Vec2 pivot{0.5f, 0.5f};
  base::Vec2 size;  // added to the distance between the anchors
  base::Vec2 position;
  void Describe(engine::Fields& fields);
  void Apply(engine::Node& node) const;
};

struct ScaleSettings {
  base::Vec2 scale{1, 1};
  void Describe(engine::Fields& fields) { fields("scale", scale); }
  void Apply(engine::Node& node) const { node.SetScale(scale); }
};

// Applies the settings for the current device and orientation to its node. The node needs the component that
// they belong to, such as a Grid for GridSettings.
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
using DeviceSpecificAxisComponent = DeviceSpecificApplier<AxisSettings>;
using DeviceSpecificGridLayoutGroup = DeviceSpecificApplier<GridSettings>;
using DeviceSpecificRectTransformComponent = DeviceSpecificApplier<RectTransformSettings>;
using DeviceSpecificScaleComponent = DeviceSpecificApplier<ScaleSettings>;

// Keeps its node at the same height in device pixels, regardless of the canvas scale.
class ResolutionDependedObject final : public DeviceSpecificComponent {
 protected:
  void OnAwake() override;
  void OnOrientationChanged(VardScreenOrientation) override { UpdateHeight(); }

 private:
  void UpdateHeight();
  // The heights from the layout file.
  float _designedMinimumHeight = 0;
  float _designedPreferredHeight = 0;
};

}  // namespace ui
