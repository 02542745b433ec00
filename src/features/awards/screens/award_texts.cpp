/*
 * Looks up translations by key, fills in numbers, and passes the finished text through ArabicFix.
 * Texts with placeholders are formatted from the raw translation first, so that ArabicFix gets the
 * whole text, including its numbers. The class holds only a reference to the localization
 * controller, which must therefore outlive it.
 */
#include "features/awards/screens/award_texts.h"

#include "base/text.h"
#include "features/awards/rules/award_time.h"
#include "ui/texts/hijri_date.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace awards {

std::string GetTabKey(AwardsTabType tab) {
  // The enum's value is the index, so the names must stay in the enum's order. For a value beyond
  // the array, at() throws.
  constexpr std::array Names{"none", "challenges", "events"};
  return std::string("awards_tab_") + Names.at(static_cast<std::size_t>(tab));
}

std::string AwardTexts::ArabicFix(std::string text) const {
  return ui::ToDisplayText(_localization, std::move(text));
}

std::string AwardTexts::LocalizeSectionHeader(std::string_view key) const {
  return _localization.GetValueByKey(key);
}

std::string AwardTexts::GetLocalization(std::string_view key) const {
  return ArabicFix(_localization.GetValueByKey(key));
}

std::string AwardTexts::GetLocalizedTab(AwardsTabType tab) const {
  const std::string text = GetLocalization(GetTabKey(tab));
  // An empty translation is replaced by the key, so that the tab still has a title.
  return text.empty() ? GetTabKey(tab) : text;
}

std::string AwardTexts::GetYearLocalized(int year) const {
  return ArabicFix(std::to_string(year));
}

std::string AwardTexts::GetMonthLocalized(int month, bool fullname, bool withFix) const {
  // Month 3 gives month_full_03 or month_short_03.
  const std::string key = base::Format("{0}{1:00}", fullname ? "month_full_" : "month_short_", month);
  return withFix ? GetLocalization(key) : _localization.GetValueByKey(key);
}

std::string AwardTexts::GetProgressTextLocalized(int current, int required) const {
  return ArabicFix(
      base::Format(_localization.GetValueByKey("awards_challenges_progress"), current, required));
}

std::string AwardTexts::GetNewDateLocalized(int day, int month, int year) const {
  return base::Format(_localization.GetValueByKey("awards_date_mask"), day, month, year);
}

std::string AwardTexts::GetCollectedDateTextLocalized(std::uint64_t seconds) const {
  const base::DateTime date = ToDateTimeFromUnix(seconds);
  // A Hijri date needs both conditions: Arabic as the language, and UseHijriCalendar. Otherwise
  // the date stays Gregorian.
  if (!_localization.IsArabic() || !_localization.UseHijriCalendar())
    return ArabicFix(GetNewDateLocalized(date.Day(), date.Month(), date.Year()));
  const ui::HijriDate hijri = ui::ToHijri(date);
  return ArabicFix(GetNewDateLocalized(hijri.Day, hijri.Month, hijri.Year));
}

std::string AwardTexts::GetLocalizedRetryTitle(bool isOffline) const {
  return GetLocalization(isOffline ? "um_awards_toast_network_no_title"
                                   : "um_awards_toast_network_bad_title");
}

std::string AwardTexts::GetLocalizedRetryDescription(bool isOffline) const {
  return GetLocalization(isOffline ? "um_awards_toast_network_no_desc" : "um_awards_toast_network_bad_desc");
}

}  // namespace awards
