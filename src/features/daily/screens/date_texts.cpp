#include "features/daily/screens/date_texts.h"

#include "base/text.h"
#include "ui/texts/day_text.h"
#include "ui/texts/localization_controller.h"

namespace daily {

namespace {

std::string FormatMonth(std::string_view keyPattern, base::DateTime month) {
  const std::string key = base::Format(keyPattern, month.Month());
  return base::Format(ui::LocalizationController::Instance()->GetValueByKey(key), month.Year());
}

}  // namespace

std::string FormatDay(base::DateTime date) {
  return ui::FormatDay(*ui::LocalizationController::Instance(), date);
}

std::string MonthText(base::DateTime date) {
  return FormatMonth("month_{0:00}_year", date);
}

std::string MonthInSentenceText(base::DateTime date) {
  return FormatMonth("month_{0:00}_year_in_sentence", date);
}

}  // namespace daily
