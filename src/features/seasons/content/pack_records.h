// The XML records in an event's packs, such as its banner, colours and numbered pictures.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/fields.h"
#include "engine/scene/layout.h"
#include "ui/windows/window.h"

namespace seasons {

// The banner's layouts for phones and tablets:
//
//   <LiveOpsBannerData phone="./layouts/banner" tablet="./layouts/banner"/>
struct LiveOpsBannerData {
  static constexpr std::string_view RecordName = "LiveOpsBannerData";
  engine::Template BannerPhone;
  engine::Template BannerTablet;

  const engine::Template& GetBannerPath(bool isTablet) const { return isTablet ? BannerTablet : BannerPhone; }
  void Describe(engine::Fields& fields) {
    fields("phone", BannerPhone);
    fields("tablet", BannerTablet);
  }
};

// The event's colours and its numbered pictures, such as the postcards:
//
//   <LiveOpsBundleData topColor="#FFB35C" bottomColor="#E8743B">
//     <award quality="1" picture="./postcard-1"/>
struct LiveOpsBundleData {
  static constexpr std::string_view RecordName = "LiveOpsBundleData";
  struct QualityAward {
    int Quality = 0;
    std::string Sprite;
    void Describe(engine::Fields& fields) {
      fields("quality", Quality);
      fields("picture", Sprite);
    }
  };
  base::Colour EventTopColor;
  base::Colour EventBottomColor;
  std::vector<QualityAward> QualityAwards;

  void Describe(engine::Fields& fields) {
    fields("topColor", EventTopColor);
    fields("bottomColor", EventBottomColor);
    fields("award", QualityAwards);
  }
};

// Currently unused: fixed sizes of the postcards for each type of device.
struct PostcardScreenSettings {
  static constexpr std::string_view RecordName = "PostcardScreenSettings";
  struct DeviceSetting {
    bool IsTablet = false;
    ui::VardScreenOrientation Orientation = ui::VardScreenOrientation::Everything;
    int PostcardSize = 314;
    int ButtonsPositionPercent = 10;

    bool AppliesTo(bool isTablet, ui::VardScreenOrientation orientation) const {
      const int flags = static_cast<int>(orientation);
      return IsTablet == isTablet && (static_cast<int>(Orientation) & flags) == flags;
    }
    void Describe(engine::Fields& fields) {
      fields("isTablet", IsTablet);
      fields("orientation", Orientation);
      fields("postcardSize", PostcardSize);
      fields("buttonsPositionPercent", ButtonsPositionPercent);
    }
  };
  std::vector<DeviceSetting> Settings;

  void Describe(engine::Fields& fields) { fields("setting", Settings); }
  // Returns the first setting for this type of device and orientation, or null.
  const DeviceSetting* GetSettings(bool isTablet, ui::VardScreenOrientation orientation) const {
    for (const DeviceSetting& setting : Settings)
      if (setting.AppliesTo(isTablet, orientation)) return &setting;
    return nullptr;
  }
};

}  // namespace seasons
