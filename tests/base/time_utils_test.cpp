#include "base/time_utils.h"

#include <gtest/gtest.h>

#include <array>

#include "base/file_time.h"
#include "base/runtime.h"

namespace base {
namespace {

// A clock in a time zone that is one hour ahead of UTC, or two hours from April to September.
class ZoneClock final : public Clock {
 public:
  double Monotonic() const override { return 0; }
  double MonotonicWithSleep() const override { return 0; }
  DateTime UtcNow() const override { return DateTime(2026, 7, 1, 23, 30, 0, DateKind::Utc); }
  TimeSpan OffsetAtUtc(DateTime utc) const override { return TimeSpan::FromHours(IsSummer(utc) ? 2 : 1); }
  TimeSpan OffsetAtLocal(DateTime local) const override { return OffsetAtUtc(local); }

 private:
  static bool IsSummer(DateTime date) { return date.Month() >= 4 && date.Month() <= 9; }
};

class TimeUtils : public testing::Test {
  Runtime _runtime{std::make_unique<ZoneClock>()};
};

TEST_F(TimeUtils, UnixSecondsFollowTheKindOrIgnoreIt) {
  const DateTime winter(2026, 1, 15, 12);
  const DateTime summer(2026, 7, 15, 12);
  for (const DateTime date : {winter, summer}) {
    const std::int64_t clockValue = ConvertToTimestamp(date);
    const int hours = date == winter ? 1 : 2;
    EXPECT_EQ(ToUnixTimestamp(date.WithKind(DateKind::Utc)), clockValue);
    EXPECT_EQ(ToUnixTimestamp(date.WithKind(DateKind::Local)), clockValue - hours * 3600);
    EXPECT_EQ(ToUnixTimestamp(date), clockValue - hours * 3600);
    EXPECT_EQ(TimestampToDateTime(clockValue - hours * 3600, DateKind::Local), date);
  }
  EXPECT_EQ(ConvertToTimestamp(std::nullopt), 0);
  EXPECT_EQ(TodayTimestamp(), ConvertToTimestamp(DateTime(2026, 7, 1, 22)));
  EXPECT_EQ(TimestampToDateTime(INT64_MAX, DateKind::Utc).Year(), 9999);
}

TEST(SystemClock, FollowsTheDevicesTimeZone) {
  const std::unique_ptr<Clock> clock = MakeSystemClock();
  for (const auto& [zone, hours] : {std::pair{"UTC-3", 3}, {"UTC+5", -5}}) {
    setenv("TZ", zone, 1);
    EXPECT_EQ(clock->OffsetAtUtc(clock->UtcNow()), TimeSpan::FromHours(hours));
  }
  // In these two time zones, one west and one east of UTC, summer time begins at midnight. Clocks then skip
  // the first hour of the day.
  for (const auto& [zone, offset] :
       {std::pair{"CLT4CLST,M9.1.0/0,M4.1.0/0", -4}, {"EET-2EEST,M9.1.0/0,M4.1.0/0", 2}}) {
    setenv("TZ", zone, 1);
    const DateTime midnight(2026, 9, 6);
    EXPECT_EQ(clock->OffsetAtLocal(midnight), TimeSpan::FromHours(offset)) << zone;
    EXPECT_EQ(clock->OffsetAtLocal(midnight.AddSeconds(-1)), TimeSpan::FromHours(offset)) << zone;
    EXPECT_EQ(clock->OffsetAtLocal(midnight.AddSeconds(3600)), TimeSpan::FromHours(offset + 1)) << zone;
  }
  unsetenv("TZ");
}

TEST(StoredMidnights, KeepTheirDayOnEveryJourney) {
  const DateTime day(2026, 3, 10);
  const auto goTo = [](double hours) {
    Runtime::Current().clock =
        std::make_unique<SimulatedClock>(DateTime(2026, 3, 12), TimeSpan::FromHours(hours));
  };
  const Runtime runtime;
  const std::array zones{-10.0, -8.0, -3.5, 0.0, 2.0, 5.75, 9.0, 12.0, 13.0};
  for (const double from : zones)
    for (const double to : zones) {
      goTo(from);
      const std::int64_t midnight = ToUnixTimestamp(day);
      goTo(to);
      EXPECT_EQ(DayOfTimestamp(midnight), day) << from << " to " << to;
    }
  for (const double home : {-11.0, 14.0}) {
    goTo(home);
    EXPECT_EQ(DayOfTimestamp(ToUnixTimestamp(day)), day) << home;
  }
}

TEST_F(TimeUtils, WeeksBeginOnMondayAndEndWithTheYear) {
  const DateTime sunday(2026, 3, 1, 8);
  const auto week = GetUnixTimestampsForWeek(sunday);
  EXPECT_EQ(week.front(), ToUnixTimestamp(DateTime(2026, 2, 23, 8)));
  EXPECT_EQ(week.back(), ToUnixTimestamp(sunday));
  EXPECT_EQ(GetThisWeekMondayDate(sunday), DateTime(2026, 2, 23));
  EXPECT_EQ(GetUnixTimestampsForMonth(DateTime(2024, 2, 10)).size(), 29u);

  struct Case {
    DateTime first, second;
    bool isSameWeek;
  };
  for (const auto& [first, second, isSameWeek] :
       {Case{{2026, 2, 23}, {2026, 3, 1}, true}, Case{{2026, 3, 1}, {2026, 3, 2}, false},
        Case{{2025, 1, 1}, {2025, 12, 31}, false}, Case{{2022, 12, 31}, {2023, 1, 1}, false},
        Case{{2023, 1, 1}, {2023, 1, 2}, false}})
    EXPECT_EQ(AreDatesInSameWeek(first, second), isSameWeek) << ToStringSafe(first, false);
}

TEST_F(TimeUtils, RoundsAndWritesDates) {
  const TimeSpan halfHour = TimeSpan::FromMinutes(30);
  for (const auto& [seconds, text] : {std::pair{59, "10:30"}, {60, "10:30"}, {61, "11:00"}})
    EXPECT_EQ(RoundToNearest(DateTime(2026, 1, 1, 10, 44).AddSeconds(seconds), halfHour).ToString("HH:mm"),
              text);
  EXPECT_EQ(ToSecondsPrecision(DateTime(2024, 3, 5, 7, 8, 9)), 20240305070809);
  EXPECT_EQ(FromSecondsPrecision(20240305070809), DateTime(2024, 3, 5, 7, 8, 9));
  EXPECT_EQ(FromSecondsPrecision(20241305000000, DateTime(2000, 1, 1)), DateTime(2000, 1, 1));
}

TEST_F(TimeUtils, APackedDateKeepsInstantAndKind) {
  const DateTime date(2026, 7, 15, 12);
  EXPECT_EQ(ToPackedDate(date.WithKind(DateKind::Utc)), date.Ticks() + (std::int64_t{1} << 62));
  for (const DateKind kind : {DateKind::Unspecified, DateKind::Utc, DateKind::Local}) {
    const DateTime back = FromPackedDate(ToPackedDate(date.WithKind(kind)));
    EXPECT_EQ(back, date);
    EXPECT_EQ(back.Kind(), kind);
  }
}

TEST_F(TimeUtils, FileTimesCountFrom1601) {
  const DateTime unixBegins(1970, 1, 1);
  EXPECT_EQ(ToFileTimeUtcString(unixBegins), "116444736000000000");
  EXPECT_EQ(ToFileTimeString(unixBegins), "116444700000000000");
  EXPECT_EQ(ToFileTimeUtcString(unixBegins.WithKind(DateKind::Local)), "116444700000000000");
  EXPECT_EQ(FromFileTimeString("116444700000000000"), unixBegins);
  const DateTime byDefault(2000, 1, 1);
  for (const auto& [text, date] : {std::pair{"116444736000000000", unixBegins},
                                   {"", byDefault},
                                   {"12abc", DateTime(1601, 1, 1)},
                                   {"-1", byDefault},
                                   {"9000000000000000000", byDefault}})
    EXPECT_EQ(GetDateTimeFromFileUtc(text, byDefault), date) << text;
}

}  // namespace
}  // namespace base
