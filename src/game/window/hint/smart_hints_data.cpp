#include "game/window/hint/smart_hints_data.h"

#include "base/time_utils.h"

namespace game {

namespace {
// Keys under which earlier versions stored how often the smart hint had been promoted, and the time of the
// last promotion.
struct SmartHintsConstants {
  static constexpr std::string_view PromoLastShow = "sh_data_last_promo";
  static constexpr std::string_view PromoShowCount = "sh_data_promo_cnt";
};
}  // namespace

SmartHintsDataSerializationController::SmartHintsDataSerializationController(
    base::Path file, const core::IDataProvider& preferences)
    : _file(std::move(file)) {
  _file.ImportOldValues([&](SmartHintsData& data) {
    data.PromoLastShow = preferences.GetValue(SmartHintsConstants::PromoLastShow, data.PromoLastShow);
    data.PromoShowCount = preferences.GetValue(SmartHintsConstants::PromoShowCount, data.PromoShowCount);
  });
}

void SmartHintsDataSerializationController::SetPromoShowCount(int count) {
  _file.Change([&](SmartHintsData& data) { data.PromoShowCount = count; });
}

base::DateTime SmartHintsDataSerializationController::PromoLastShow() const {
  return base::FromPackedDate(_file.Get().PromoLastShow);
}

void SmartHintsDataSerializationController::SetPromoLastShow(base::DateTime localDay) {
  _file.Change([&](SmartHintsData& data) { data.PromoLastShow = base::ToPackedDate(localDay); });
}

}  // namespace game
