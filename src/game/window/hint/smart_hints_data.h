// Stores how many times the bubble in smart_hint_promo.h has been shown, and when it was last shown.
#pragma once

#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "serialization/records/session.h"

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
  core::SaveFile<serialization::SmartHintsData> _file;
};

}  // namespace game
