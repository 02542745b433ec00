/*
 * Shapes text for display if the language is Arabic, and otherwise returns it unchanged, whatever
 * digits are requested.
 */
#include "ui/texts/plain_text.h"

#include "ui/texts/arabic_shaping.h"
#include "ui/texts/localization_controller.h"

namespace ui {

std::string ToDisplayText(const LocalizationController& localization, std::string text, Digits digits) {
  if (!localization.IsArabic()) return text;
  constexpr bool KeepsVowelMarks = false;
  // The language setting counts only for OfLanguage; Western and Hindu override it.
  const bool usesHinduDigits =
      digits == Digits::Hindu || (digits == Digits::OfLanguage && localization.UseHindu());
  return ShapeArabic(text, KeepsVowelMarks, usesHinduDigits);
}

std::string ToDisplayText(std::string text, Digits digits) {
  const auto* localization = LocalizationController::Instance();
  // Without a running controller, the text is returned as it is.
  return localization ? ToDisplayText(*localization, std::move(text), digits) : text;
}

std::string ToDisplayText(int number) {
  return ToDisplayText(std::to_string(number));
}

}  // namespace ui
