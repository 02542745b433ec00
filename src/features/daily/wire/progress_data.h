// The player's progress in the daily challenge, stored under the key "DailyChallenge_Data".
#pragma once

#include <array>
#include <cmath>
#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "core/json/json.h"

namespace daily {

inline constexpr float Epsilon = 0.000001f;
inline bool IsComplete(float progress) {
  return std::abs(1 - progress) < Epsilon;
}

struct DailyChallengeMonthData {
  std::string Key;               // a month key, see month_key.h
  bool IsAwardReceived = false;  // the player has received the month's cup
  bool IsCompletedMonth = false;
  std::optional<std::vector<float>> Days;  // the progress of each day, from 0 to 1

  int Count() const { return Days ? static_cast<int>(Days->size()) : -1; }
  // Days are numbered from 1. If the month doesn't have the day, the operator returns −1 and Set() does
  // nothing.
  float operator[](int day) const;
  void Set(int day, float progress);

  int CountCompleteDays(int lastDay = 31) const;
  int CompletedDays() const { return IsCompletedMonth ? Count() : CountCompleteDays(); }

  base::DateTime GetDateFromKey() const;  // the first day of the month; the zero date if the key is invalid
  std::array<int, 2> GetDateAsArray() const;  // month, year
};

struct DailyChallengeCommonData {
  // Both dates are packed with base::ToPackedDate and stored as decimal numbers.
  std::string InstallDateRaw;
  std::string FirstMonthRaw;
  bool IsTutorialShown = false;
  bool IsCompletedFileMigrationFor270 = false;
  // In the order in which they were added. References to months stay valid when another month is added.
  std::deque<DailyChallengeMonthData> Months;

  DailyChallengeMonthData* Find(std::string_view key);
  const DailyChallengeMonthData* Find(std::string_view key) const;
};

}  // namespace daily

template <>
struct core::JsonRecord<daily::DailyChallengeMonthData> {
  using Month = daily::DailyChallengeMonthData;
  static constexpr std::tuple Fields{
      JsonField{"Key", &Month::Key}, JsonField{"IsAwardReceived", &Month::IsAwardReceived},
      JsonField{"IsCompletedMonth", &Month::IsCompletedMonth}, JsonField{"_days", &Month::Days}};
};

// Stores the months as a JSON object with keys such as "5_2024". Each month also contains its number of days
// as "Count".
template <>
struct core::JsonConverter<std::deque<daily::DailyChallengeMonthData>> {
  static Json Write(const std::deque<daily::DailyChallengeMonthData>& months);
  static bool Read(const Json& json, std::deque<daily::DailyChallengeMonthData>& months);
};

template <>
struct core::JsonRecord<daily::DailyChallengeCommonData> {
  using Data = daily::DailyChallengeCommonData;
  static constexpr std::tuple Fields{
      JsonField{"InstallDateRaw", &Data::InstallDateRaw}, JsonField{"FirstMonthRaw", &Data::FirstMonthRaw},
      JsonField{"IsTutorialShown", &Data::IsTutorialShown},
      JsonField{"IsCompletedFileMigrationFor270", &Data::IsCompletedFileMigrationFor270},
      JsonField{"Months", &Data::Months}};
};
