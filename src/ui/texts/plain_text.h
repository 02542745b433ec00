// Makes a finished text ready for an engine::Text: Arabic is shaped, other languages stay as they are. Fill
// in placeholders first, and shape only once. LocalizedText does this by itself.
//
//   _title->SetText(ForDisplay(base::Format(pattern, level)));
#pragma once

#include <string>

namespace ui {

class LocalizationController;

// The digits of an Arabic text.
enum class Digits { OfLanguage, Western, Hindu };

std::string ForDisplay(const LocalizationController& localization, std::string text,
                       Digits digits = Digits::OfLanguage);
// In the language of the running game.
std::string ForDisplay(std::string text, Digits digits = Digits::OfLanguage);

}  // namespace ui
