// The module's texts, ready to be shown: filled in and, in Arabic, shaped.
#pragma once

#include <string>

#include "features/avatars/wire/catalogues.h"

namespace ui {
class LocalizationController;
}

namespace avatars {

// Of a short number, which has one decimal.
enum class Rounding {
  Nearest,
  Floor,
  Ceiling,
  FloorThenCeiling  // up, unless it is over by less than a tenth of the decimal
};

class AvatarsLocalizationController {
 public:
  explicit AvatarsLocalizationController(const ui::LocalizationController& localization)
      : _localization(localization) {}

  std::string GetValueByKey(std::string_view key) const;
  std::string FormatNumber(std::uint32_t number, Rounding rounding) const;  // "999", "1.2K", "3M"; not shaped
  // Progress below the goal never reads as the goal.
  std::string GetProgressTextLocalized(std::uint32_t current, std::uint32_t required) const;
  std::string GetMissingAmountLocalized(std::uint32_t ruleType, std::uint32_t missing) const;
  std::string GetCollectedDateTextLocalized(std::uint32_t timestamp) const;
  std::string GetAvatarLocalized(const AvatarsCatalogResponseSpecialAvatarModel* meta) const;
  std::string GetLocalizedTab(AvatarType tab) const;

 private:
  template <class... Values>
  std::string Fill(std::string_view key, const Values&... values) const;

  const ui::LocalizationController& _localization;
};

}  // namespace avatars
