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

TEST_F(TimeUtils, TreatsDatesOfUnspecifiedKindAsLocalTime) {
  const DateTime winter(2026, 1, 15, 12);
  const DateTime summer(2026, 7, 15, 12);
  for (const auto& [date, hoursAheadOfUtc] : {std::pair{winter, 1}, {summer, 2}}) {
    const std::int64_t utcTimestamp = ConvertToTimestamp(date);
    const std::int64_t localTimestamp = utcTimestamp - hoursAheadOfUtc * 3600;
    EXPECT_EQ(ToUnixTimestamp(date.WithKind(DateKind::Utc)), utcTimestamp);
    EXPECT_EQ(ToUnixTimestamp(date.WithKind(DateKind::Local)), localTimestamp);
    EXPECT_EQ(ToUnixTimestamp(date), localTimestamp);
    EXPECT_EQ(TimestampToDateTime(localTimestamp, DateKind::Local), date);
  }
}

TEST_F(TimeUtils, TodayBeginsAtLocalMidnight) {
  const DateTime localMidnightInUtc(2026, 7, 1, 22);
  EXPECT_EQ(TodayTimestamp(), ConvertToTimestamp(localMidnightInUtc));
}

TEST_F(TimeUtils, AcceptsMissingDatesAndHugeTimestamps) {
  EXPECT_EQ(ConvertToTimestamp(std::nullopt), 0);
  EXPECT_EQ(TimestampToDateTime(INT64_MAX, DateKind::Utc).Year(), 9999);
}

TEST(SystemClock, FollowsTheTimeZoneOfTheDevice) {
  const std::unique_ptr<Clock> clock = MakeSystemClock();
  for (const auto& [timeZone, hoursAheadOfUtc] : {std::pair{"UTC-3", 3}, {"UTC+5", -5}}) {
    setenv("TZ", timeZone, 1);
    EXPECT_EQ(clock->OffsetAtUtc(clock->UtcNow()), TimeSpan::FromHours(hoursAheadOfUtc));
  }
  unsetenv("TZ");
}

TEST(SystemClock, UsesWinterTimeForAMidnightThatSummerTimeSkips) {
  const std::unique_ptr<Clock> clock = MakeSystemClock();
  // In these two time zones, one west and one east of UTC, summer time begins at midnight. Clocks then skip
  // the first hour of the day.
  const std::pair<const char*, int> timeZones[] = {{"CLT4CLST,M9.1.0/0,M4.1.0/0", -4},
                                                   {"EET-2EEST,M9.1.0/0,M4.1.0/0", 2}};
  const DateTime skippedMidnight(2026, 9, 6);
  for (const auto& [timeZone, winterOffset] : timeZones) {
    setenv("TZ", timeZone, 1);
    const TimeSpan winterTime = TimeSpan::FromHours(winterOffset);
    const TimeSpan summerTime = TimeSpan::FromHours(winterOffset + 1);
    EXPECT_EQ(clock->OffsetAtLocal(skippedMidnight.AddSeconds(-1)), winterTime) << timeZone;
    EXPECT_EQ(clock->OffsetAtLocal(skippedMidnight), winterTime) << timeZone;
    EXPECT_EQ(clock->OffsetAtLocal(skippedMidnight.AddSeconds(3600)), summerTime) << timeZone;
  }
  unsetenv("TZ");
}

TEST(StoredMidnights, StillMeanTheSameDayInAnotherTimeZone) {
  const DateTime day(2026, 3, 10);
  const auto travelTo = [](double hoursAheadOfUtc) {
    Runtime::Current().clock =
        std::make_unique<SimulatedClock>(DateTime(2026, 3, 12), TimeSpan::FromHours(hoursAheadOfUtc));
  };
  const Runtime runtime;
  const std::array timeZones{-10.0, -8.0, -3.5, 0.0, 2.0, 5.75, 9.0, 12.0, 13.0};
  for (const double home : timeZones)
    for (const double destination : timeZones) {
      travelTo(home);
      const std::int64_t storedMidnight = ToUnixTimestamp(day);
      travelTo(destination);
      EXPECT_EQ(DayOfTimestamp(storedMidnight), day) << home << " to " << destination;
    }
  for (const double extremeTimeZone : {-11.0, 14.0}) {
    travelTo(extremeTimeZone);
    EXPECT_EQ(DayOfTimestamp(ToUnixTimestamp(day)), day) << extremeTimeZone;
  }
}

TEST_F(TimeUtils, ListsTheDaysOfAWeekAndOfAMonth) {
  const DateTime monday(2026, 2, 23, 8);
  const DateTime sunday(2026, 3, 1, 8);
  const auto week = GetUnixTimestampsForWeek(sunday);
  EXPECT_EQ(week.front(), ToUnixTimestamp(monday));
  EXPECT_EQ(week.back(), ToUnixTimestamp(sunday));
  EXPECT_EQ(GetThisWeekMondayDate(sunday), DateTime(2026, 2, 23));
  const DateTime leapYearFebruary(2024, 2, 10);
  EXPECT_EQ(GetUnixTimestampsForMonth(leapYearFebruary).size(), 29u);
}

TEST_F(TimeUtils, ANewWeekBeginsOnMondayAndOnNewYearsDay) {
  struct Case {
    DateTime first, second;
    bool isSameWeek;
  };
  const Case cases[] = {
      {{2026, 2, 23}, {2026, 3, 1}, true},   {{2026, 3, 1}, {2026, 3, 2}, false},
      {{2025, 1, 1}, {2025, 12, 31}, false}, {{2022, 12, 31}, {2023, 1, 1}, false},
      {{2023, 1, 1}, {2023, 1, 2}, false},
  };
  for (const auto& [first, second, isSameWeek] : cases)
    EXPECT_EQ(AreDatesInSameWeek(first, second), isSameWeek) << first.ToString("yyyy-MM-dd");
}

TEST_F(TimeUtils, RoundsTimesToTheNearestHalfHour) {
  const DateTime quarterToEleven(2026, 1, 1, 10, 45);
  const TimeSpan halfHour = TimeSpan::FromMinutes(30);
  for (const auto& [seconds, roundedTime] : {std::pair{-1, "10:30"}, {0, "10:30"}, {1, "11:00"}})
    EXPECT_EQ(RoundToNearest(quarterToEleven.AddSeconds(seconds), halfHour).ToString("HH:mm"), roundedTime);
}

TEST_F(TimeUtils, ConvertsDatesToDecimalNumbersAndBack) {
  const DateTime date(2024, 3, 5, 7, 8, 9);
  EXPECT_EQ(ToSecondsPrecision(date), 20240305070809);
  EXPECT_EQ(FromSecondsPrecision(20240305070809), date);
  const std::int64_t numberWithMonth13 = 20241305000000;
  const DateTime byDefault(2000, 1, 1);
  EXPECT_EQ(FromSecondsPrecision(numberWithMonth13, byDefault), byDefault);
}

TEST_F(TimeUtils, APackedDateKeepsItsTimeAndKind) {
  const DateTime date(2026, 7, 15, 12);
  const std::int64_t utcBit = std::int64_t{1} << 62;
  EXPECT_EQ(ToPackedDate(date.WithKind(DateKind::Utc)), date.Ticks() + utcBit);
  for (const DateKind kind : {DateKind::Unspecified, DateKind::Utc, DateKind::Local}) {
    const DateTime unpacked = FromPackedDate(ToPackedDate(date.WithKind(kind)));
    EXPECT_EQ(unpacked, date);
    EXPECT_EQ(unpacked.Kind(), kind);
  }
}

TEST_F(TimeUtils, ConvertsDatesToFileTimes) {
  const DateTime date(1970, 1, 1);
  const std::string fileTimeOfUtcDate = "116444736000000000";
  const std::string fileTimeOfLocalDate = "116444700000000000";
  EXPECT_EQ(ToFileTimeUtcString(date), fileTimeOfUtcDate);
  EXPECT_EQ(ToFileTimeString(date), fileTimeOfLocalDate);
  EXPECT_EQ(ToFileTimeUtcString(date.WithKind(DateKind::Local)), fileTimeOfLocalDate);
  EXPECT_EQ(FromFileTimeString(fileTimeOfLocalDate), date);
}

TEST_F(TimeUtils, EmptyAndImpossibleFileTimesBecomeTheDefaultDate) {
  const DateTime defaultDate(2000, 1, 1);
  EXPECT_EQ(GetDateTimeFromFileUtc("116444736000000000", defaultDate), DateTime(1970, 1, 1));
  for (const char* fileTime : {"", "-1", "9000000000000000000"})
    EXPECT_EQ(GetDateTimeFromFileUtc(fileTime, defaultDate), defaultDate) << fileTime;
}

TEST_F(TimeUtils, AFileTimeThatIsNotANumberCountsAsZero) {
  const DateTime firstFileTime(1601, 1, 1), defaultDate(2000, 1, 1);
  EXPECT_EQ(GetDateTimeFromFileUtc("12abc", defaultDate), firstFileTime);
}

}  // namespace
}  // namespace base
