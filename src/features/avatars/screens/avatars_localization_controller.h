// Provides avatar-related text, ready for display: placeholders are filled in, and Arabic letters are joined.
#pragma once

#include <string>

#include "features/avatars/wire/catalogues.h"

namespace ui {
class LocalizationController;
}

namespace avatars {

// How to round a shortened number such as "1.2K" to one decimal place.
enum class Rounding {
  Nearest,
  Floor,
  Ceiling,
  FloorThenCeiling  // rounds down to two decimal places, then up to one
};

class AvatarsLocalizationController {
 public:
  explicit AvatarsLocalizationController(const ui::LocalizationController& localization)
      : _localization(localization) {}

  std::string GetValueByKey(std::string_view key) const;
  // Returns a number such as "999", "1.2K" or "3M". Pass it to ui::ToDisplayText before displaying it.
  std::string FormatNumber(std::uint32_t number, Rounding rounding) const;
  // Incomplete progress is rounded down, so that it doesn't look complete.
  std::string GetProgressTextLocalized(std::uint32_t current, std::uint32_t required) const;
  std::string GetMissingAmountLocalized(std::uint32_t ruleType, std::uint32_t missing) const;
  std::string GetCollectedDateTextLocalized(std::uint32_t timestamp) const;
  std::string GetAvatarLocalized(const AvatarsCatalogResponseSpecialAvatarModel* meta) const;
  std::string GetLocalizedTab(AvatarType tab) const;

 private:
  template <class... Values>
  std::string FormatText(std::string_view key, const Values&... values) const;

  const ui::LocalizationController& _localization;
};

}  // namespace avatars
