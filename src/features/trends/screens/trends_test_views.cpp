/*
 * Implements the plus and minus controls of the debug window. The base class connects the buttons
 * and redraws the text after each change, while the subclasses hold the value and keep it within
 * its limits.
 */
#include "features/trends/screens/trends_test_views.h"

#include <algorithm>

#include "core/services/project_context.h"
#include "menu/play_time_text.h"

namespace trends {

void TrendsTestValueViewBase::Describe(engine::Fields& fields) {
  fields("decrease", _decreaseButton);
  fields("increase", _increaseButton);
  fields("text", _text);
}

void TrendsTestValueViewBase::OnCreate() {
  Listen(_decreaseButton->Clicked, [this] {
    DecreaseValue();
    UpdateView();
  });
  Listen(_increaseButton->Clicked, [this] {
    IncreaseValue();
    UpdateView();
  });
}

void TrendsTestDateView::OnCreate() {
  // Without this call, the buttons wouldn't react, as the base class connects them.
  TrendsTestValueViewBase::OnCreate();
  auto* gameDates = dynamic_cast<TestDateProvider*>(core::ProjectContext::GetInstance<IDateProvider>());
  if (gameDates) _dates = gameDates;
}

void TrendsTestDateView::IncreaseValue() {
  // The limit comes from a new DateProvider because Dates() only returns the date selected here.
  Dates().SetTodayDate(std::min(Dates().Today().AddDays(1), DateProvider().Today()));
}

void TrendsTestIntValue::Describe(engine::Fields& fields) {
  TrendsTestValueViewBase::Describe(fields);
  fields("step", _step);
  fields("most", _maximum);
  fields("time", _showsTime);
}

void TrendsTestIntValue::SetValue(int value) {
  // At 5 with a step of 10, the minus button gives 0, not −5.
  _value = std::clamp(value, 0, _maximum);
}

std::string TrendsTestIntValue::Text() const {
  return _showsTime ? menu::PlayTimeText(static_cast<float>(_value)) : std::to_string(_value);
}

}  // namespace trends
