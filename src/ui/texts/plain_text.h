// Prepares text for engine::Text. If the language is Arabic, joins and reorders the letters. Fill in
// placeholders first, and don't call it twice for the same text. Not needed for LocalizedText.
//
//   _title->SetText(ToDisplayText(base::Format(pattern, level)));
#pragma once

#include <string>

namespace ui {

class LocalizationController;

// The digits to use in Arabic text. OfLanguage follows the language settings.
enum class Digits { OfLanguage, Western, Hindu };

std::string ToDisplayText(const LocalizationController& localization, std::string text,
                          Digits digits = Digits::OfLanguage);
// Uses the current language of the running game.
std::string ToDisplayText(std::string text, Digits digits = Digits::OfLanguage);
std::string ToDisplayText(int number);

}  // namespace ui
