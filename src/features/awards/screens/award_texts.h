// Translates the gallery's texts, and formats dates and numbers. The results are ready for display (see
// ui::ToDisplayText).
#pragma once

#include <cstdint>
#include <string>

#include "features/awards/rules/award_terms.h"

namespace ui {
class LocalizationController;
}

namespace awards {

class AwardTexts {
 public:
  explicit AwardTexts(const ui::LocalizationController& localization) : _localization(localization) {}

  std::string GetLocalization(std::string_view key) const;
  std::string GetLocalizedTab(AwardsTabType tab) const;
  std::string GetYearLocalized(int year) const;
  // If `withFix` is false, the result must still be passed to ArabicFix.
  std::string GetMonthLocalized(int month, bool fullname, bool withFix) const;
  std::string GetDcCompleted() const { return GetLocalization("um_awards_dc_completed"); }
  std::string GetProgressTextLocalized(int current, int required) const;
  std::string GetCollectedDateTextLocalized(std::uint64_t seconds) const;
  std::string GetLocalizedRetryTitle(bool isOffline) const;
  std::string GetLocalizedRetryDescription(bool isOffline) const;
  std::string ArabicFix(std::string text) const;

  // --- Currently unused outside this class. The results must still be passed to ArabicFix.
  std::string LocalizeSectionHeader(std::string_view key) const;
  std::string GetNewDateLocalized(int day, int month, int year) const;

 private:
  const ui::LocalizationController& _localization;
};

// Returns the localization key of the tab's title. The node of the tab's button has the same name.
std::string GetTabKey(AwardsTabType tab);

}  // namespace awards
