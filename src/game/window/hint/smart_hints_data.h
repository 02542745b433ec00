// "smart_hints.dat": how many times the bubble in smart_hint_promo.h has been shown, and when it was last
// shown.
#pragma once

#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"

namespace game {

struct SmartHintsData {
  std::int64_t PromoLastShow = 0;  // in the format of base::ToPackedDate; 0 if never
  int PromoShowCount = 0;
  bool IsMigrated = false;

  bool operator==(const SmartHintsData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::SmartHintsData> {
  using Data = game::SmartHintsData;
  static constexpr RecordInfo Info{.name = "SmartHintsData", .classId = 1, .payloadType = 34};
  static constexpr std::tuple Fields{Field{1, &Data::PromoLastShow}, Field{2, &Data::PromoShowCount},
                                     Field{3, &Data::IsMigrated}};
};

namespace game {

class SmartHintsDataSerializationController final {
 public:
  // If the file can't be read, imports the values that earlier versions stored in `preferences`.
  SmartHintsDataSerializationController(base::Path file, const core::IDataProvider& preferences);

  int PromoShowCount() const { return _file.Get().PromoShowCount; }
  void SetPromoShowCount(int count);
  // The local date on which the bubble was last shown, or the earliest possible date if it is unknown.
  base::DateTime PromoLastShow() const;
  void SetPromoLastShow(base::DateTime localDay);

 private:
  core::SaveFile<SmartHintsData> _file;
};

}  // namespace game
