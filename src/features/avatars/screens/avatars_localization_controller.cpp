#include "features/avatars/screens/avatars_localization_controller.h"

#include "base/collections.h"
#include "base/time_utils.h"
#include "ui/texts/hijri_date.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace avatars {

namespace {
std::uint64_t ToTenths(std::uint64_t number, std::uint64_t unit, Rounding rounding) {
  const std::uint64_t tenth = unit / 10;
  switch (rounding) {
    case Rounding::Nearest:
      return (number + tenth / 2) / tenth;
    case Rounding::Ceiling:
      return (number + tenth - 1) / tenth;
    case Rounding::FloorThenCeiling: {
      // Unlike Ceiling, this ignores a tiny excess: 1,009 is shown as "1K", and 1,010 as "1.1K".
      const std::uint64_t hundredth = tenth / 10;
      const std::uint64_t wholeHundredths = number / hundredth;
      return (wholeHundredths + 9) / 10;
    }
    default:
      return number / tenth;
  }
}
}  // namespace

template <class... Values>
std::string AvatarsLocalizationController::FormatText(std::string_view key, const Values&... values) const {
  return ui::ToDisplayText(_localization, base::Format(_localization.GetValueByKey(key), values...));
}

std::string AvatarsLocalizationController::GetValueByKey(std::string_view key) const {
  return ui::ToDisplayText(_localization, _localization.GetValueByKey(key));
}

std::string AvatarsLocalizationController::FormatNumber(std::uint32_t number, Rounding rounding) const {
  constexpr std::uint32_t Thousand = 1'000, Million = 1'000'000;
  if (number < Thousand) return std::to_string(number);
  const bool isBelowMillion = number < Million;
  const std::uint32_t unit = isBelowMillion ? Thousand : Million;
  const auto tenths = static_cast<double>(ToTenths(number, unit, rounding));
  return _localization.NumberFormatter().FormatNumber(tenths / 10, "0.#") + (isBelowMillion ? "K" : "M");
}

std::string AvatarsLocalizationController::GetProgressTextLocalized(std::uint32_t current,
                                                                    std::uint32_t required) const {
  using enum Rounding;
  return FormatText("um_avatars_progress",
                    FormatNumber(current, current < required ? Floor : FloorThenCeiling),
                    FormatNumber(required, FloorThenCeiling));
}

std::string AvatarsLocalizationController::GetMissingAmountLocalized(std::uint32_t ruleType,
                                                                     std::uint32_t missing) const {
  return FormatText("um_avatars_tooltip_collect_" + std::to_string(ruleType),
                    _localization.NumberFormatter().FormatNumber(std::int64_t{missing}, "N0"));
}

std::string AvatarsLocalizationController::GetCollectedDateTextLocalized(std::uint32_t timestamp) const {
  constexpr std::string_view Mask = "um_avatars_date_mask";
  const base::DateTime date = base::UnixTimeStampToDateTime(timestamp);
  if (!_localization.IsArabic() || !_localization.UseHijriCalendar())
    return FormatText(Mask, date.Day(), date.Month(), date.Year());
  const ui::HijriDate hijri = ui::ToHijri(date);
  return FormatText(Mask, hijri.Day, hijri.Month, hijri.Year);
}

std::string AvatarsLocalizationController::GetAvatarLocalized(
    const AvatarsCatalogResponseSpecialAvatarModel* meta) const {
  return meta ? ui::ToDisplayText(_localization, base::GetSafely(meta->localization, meta->TitleKey)) : "";
}

std::string AvatarsLocalizationController::GetLocalizedTab(AvatarType tab) const {
  if (tab == AvatarType::Basic) return GetValueByKey("um_avatars_tab_basic");
  return tab == AvatarType::Special ? GetValueByKey("um_avatars_tab_special") : "";
}

}  // namespace avatars
