#include "features/daily/wire/progress_data.h"

#include <algorithm>

#include "features/daily/wire/month_key.h"

using Months = std::deque<daily::DailyChallengeMonthData>;

core::Json core::JsonConverter<Months>::Write(const Months& months) {
  Json::Object monthsByKey;
  for (const auto& month : months) {
    Json::Object fields = ToJsonValue(month).Members();
    fields.emplace_back("Count", month.Count());
    monthsByKey.emplace_back(month.Key, std::move(fields));
  }
  return monthsByKey;
}

bool core::JsonConverter<Months>::Read(const Json& json, Months& months) {
  if (!json.IsObject()) return false;
  months.clear();
  for (const auto& [key, fields] : json.Members()) {
    if (!FromJsonValue(fields, months.emplace_back())) return false;
    months.back().Key = key;
  }
  return true;
}

namespace daily {

float DailyChallengeMonthData::operator[](int day) const {
  return day >= 1 && day <= Count() ? (*Days)[static_cast<std::size_t>(day - 1)] : -1;
}

void DailyChallengeMonthData::Set(int day, float progress) {
  if (day >= 1 && day <= Count()) (*Days)[static_cast<std::size_t>(day - 1)] = progress;
}

int DailyChallengeMonthData::CountCompleteDays(int lastDay) const {
  int count = 0;
  for (int day = 1; day <= lastDay; ++day) count += IsComplete((*this)[day]);
  return count;
}

base::DateTime DailyChallengeMonthData::GetDateFromKey() const {
  return FromDateStringBackend(Key).value_or(base::DateTime());
}

std::array<int, 2> DailyChallengeMonthData::GetDateAsArray() const {
  const base::DateTime date = GetDateFromKey();
  return {date.Month(), date.Year()};
}

const DailyChallengeMonthData* DailyChallengeCommonData::Find(std::string_view key) const {
  const auto found = std::ranges::find(Months, key, &DailyChallengeMonthData::Key);
  return found == Months.end() ? nullptr : &*found;
}

DailyChallengeMonthData* DailyChallengeCommonData::Find(std::string_view key) {
  return const_cast<DailyChallengeMonthData*>(std::as_const(*this).Find(key));
}

}  // namespace daily
