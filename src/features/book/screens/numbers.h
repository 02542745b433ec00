// Formats numbers with the digits of the player's language.
#pragma once

#include "base/text.h"
#include "ui/texts/plain_text.h"

namespace book {

inline std::string FormatNumber(int number) {
  return ui::ToDisplayText(std::to_string(number));
}

inline std::string FormatFraction(int part, int whole) {
  return ui::ToDisplayText(base::Format("{0}/{1}", part, whole));
}

}  // namespace book
