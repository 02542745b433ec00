#include "features/rating/rules/rate_us_config.h"

#include <algorithm>

#include "base/number_text.h"
#include "base/text.h"

namespace rating {

namespace {
// The upper limit of PrevLevelCounted. The game stores one number for each counted win, so there must be a
// limit.
constexpr int MaxLevelsCounted = 1000;

struct RemoteNumber {
  std::string_view field;
  std::string_view key;
  int RateUsConfig::*member;
};
constexpr auto RemoteNumbers = std::to_array<RemoteNumber>({
    {"interval", "rate_us_interval", &RateUsConfig::Interval},
    {"prevLevelCounted", "rate_us_prev_level_counted", &RateUsConfig::PrevLevelCounted},
    {"actualLevelError", "rate_us_actual_level_error", &RateUsConfig::ActualLevelError},
    {"prevLevelError", "rate_us_prev_level_error", &RateUsConfig::PrevLevelError},
    {"daysAfterRate", "rate_us_days_after_rate", &RateUsConfig::DaysAfterRate},
    {"daysAfterCrash", "rate_us_days_after_crash", &RateUsConfig::DaysAfterCrash},
    {"daysAfterAnr", "rate_us_days_after_anr", &RateUsConfig::DaysAfterAnr},
});

// Parses a list such as "5,20,50". Returns an empty list if any item isn't a number.
std::vector<int> ParseWinCounts(std::string_view text) {
  std::vector<int> wins;
  for (const std::string& item : base::Split(text, ',')) {
    const auto number = base::ParseNumber<int>(item);
    if (!number) return {};
    wins.push_back(*number);
  }
  return wins;
}
}  // namespace

void RateUsConfig::Describe(engine::Fields& fields) {
  fields("impression", Impressions);
  for (const RemoteNumber& remoteNumber : RemoteNumbers)
    fields(remoteNumber.field, this->*remoteNumber.member);
  fields("customUi", CustomUiForAndroid);
  fields("sortingOrder", CustomSortingOrder);
}

RateUsConfig RateUsConfig::MergeRemoteValues(const core::IConfigController& remoteConfig) const {
  RateUsConfig config = *this;
  config.IsEnabled = remoteConfig.GetConfigValue("rate_us_enabled", 1) > 0;
  const auto winCountsToAskAt =
      ParseWinCounts(remoteConfig.GetConfigValue("rate_us_impression", std::string()));
  if (!winCountsToAskAt.empty()) config.Impressions = winCountsToAskAt;
  std::ranges::sort(config.Impressions);
  for (const RemoteNumber& remoteNumber : RemoteNumbers)
    config.*remoteNumber.member = remoteConfig.GetConfigValue(remoteNumber.key, this->*remoteNumber.member);
  config.PrevLevelCounted = std::clamp(config.PrevLevelCounted, 0, MaxLevelsCounted);
  config.CustomUiForAndroid = remoteConfig.GetConfigValue("rate_us_custom_ui", CustomUiForAndroid);
  return config;
}

}  // namespace rating
