// Prepares a finished text for engine::Text: shapes Arabic text and returns other texts unchanged. Fill in
// placeholders first, and call it only once for each text. LocalizedText does all this automatically.
//
//   _title->SetText(ForDisplay(base::Format(pattern, level)));
#pragma once

#include <string>

namespace ui {

class LocalizationController;

// The digits to use in Arabic text. OfLanguage means those that the language settings choose.
enum class Digits { OfLanguage, Western, Hindu };

std::string ForDisplay(const LocalizationController& localization, std::string text,
                       Digits digits = Digits::OfLanguage);
// Uses the current language of the running game.
std::string ForDisplay(std::string text, Digits digits = Digits::OfLanguage);

}  // namespace ui
