#include "game/window/hint/smart_hints_data.h"

#include "base/terms/keys.h"
#include "base/time_utils.h"

namespace game {

SmartHintsDataSerializationController::SmartHintsDataSerializationController(
    base::Path file, const core::IDataProvider& preferences)
    : _file(std::move(file)) {
  if (_file.WasRead()) return;
  _file.Change([&](serialization::SmartHintsData& data) {
    data.PromoLastShow = preferences.GetValue(base::SmartHintsConstants::PromoLastShow, data.PromoLastShow);
    data.PromoShowCount =
        preferences.GetValue(base::SmartHintsConstants::PromoShowCount, data.PromoShowCount);
    data.IsMigrated = true;
  });
}

void SmartHintsDataSerializationController::SetPromoShowCount(int count) {
  _file.Change([&](serialization::SmartHintsData& data) { data.PromoShowCount = count; });
}

base::DateTime SmartHintsDataSerializationController::PromoLastShow() const {
  return base::FromPackedDate(_file.Get().PromoLastShow);
}

void SmartHintsDataSerializationController::SetPromoLastShow(base::DateTime localDay) {
  _file.Change(
      [&](serialization::SmartHintsData& data) { data.PromoLastShow = base::ToPackedDate(localDay); });
}

}  // namespace game
