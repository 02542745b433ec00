// Provides the local date for trends (the progress lines on the win screen).
#pragma once

#include <optional>

#include "base/runtime.h"
#include "core/json/json.h"

namespace trends {

class IDateProvider {
 public:
  static constexpr base::DateTime MinValue{};  // stands for "never"

  virtual ~IDateProvider() = default;
  virtual base::DateTime Now() const = 0;
  virtual base::DateTime Today() const = 0;
  base::DateTime Yesterday() const { return Today().AddDays(-1); }
};

class DateProvider : public IDateProvider {
 public:
  base::DateTime Now() const override { return base::Runtime::Current().clock->Now(); }
  base::DateTime Today() const override { return DateProvider::Now().Date(); }
};

// Lets testers choose the current date.
class TestDateProvider final : public DateProvider {
 public:
  base::DateTime Now() const override { return Today() + DateProvider::Now().TimeOfDay(); }
  base::DateTime Today() const override { return _today ? *_today : DateProvider::Today(); }
  void SetTodayDate(base::DateTime date) { _today = date; }

 private:
  std::optional<base::DateTime> _today;
};

// The local date when a value was stored. Ignores the stored time zone, because converting the time could
// change the date.
struct StoredDay {
  base::DateTime Date = IDateProvider::MinValue;
};

}  // namespace trends

template <>
struct core::JsonConverter<trends::StoredDay> {
  static bool Read(const Json& json, trends::StoredDay& day) {
    constexpr std::size_t LengthWithoutZone = 19;
    const auto storedDate = base::ParseIsoDate(json.AsText().value_or("").substr(0, LengthWithoutZone));
    if (storedDate) day.Date = storedDate->Date();
    return storedDate.has_value();
  }
};
