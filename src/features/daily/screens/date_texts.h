// Formats dates for the daily challenge.
#pragma once

#include <string>

#include "base/date_time.h"

namespace daily {

// To show these strings in an engine::Text, pass them to ui::ToDisplayText(). If a date is part of a
// sentence, pass the whole sentence.
std::string FormatDay(base::DateTime date);  // "August 26"
std::string MonthText(base::DateTime date);  // "August 2026"
std::string MonthInSentenceText(base::DateTime date);

}  // namespace daily
