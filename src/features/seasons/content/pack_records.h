// The XML records for an event's banner, colours and numbered pictures.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/fields.h"
#include "engine/scene/layout.h"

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

}  // namespace seasons
