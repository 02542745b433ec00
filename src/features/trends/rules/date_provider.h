// What day it is for the trends, in local time.
#pragma once

#include <optional>

#include "base/runtime.h"

namespace trends {

class IDateProvider {
 public:
  static constexpr base::DateTime MinValue{};  // never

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

// For testers: today can be set.
class TestDateProvider final : public DateProvider {
 public:
  base::DateTime Now() const override { return Today() + DateProvider::Now().TimeOfDay(); }
  base::DateTime Today() const override { return _today ? *_today : DateProvider::Today(); }
  void SetTodayDate(base::DateTime date) { _today = date; }

 private:
  std::optional<base::DateTime> _today;
};

}  // namespace trends
