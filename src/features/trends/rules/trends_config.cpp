/*
 * Decides from the loaded settings whether a count is a milestone and finds the entry of a trend
 * type.
 */
#include "features/trends/rules/trends_config.h"

#include <algorithm>

namespace trends {

bool Milestones::IsConfiguratedValue(int count) const {
  if (count < 1) return false;
  // With WinsCount {5} and WinsMultipleBy {10}, the counts 5, 10 and 20 match, but 15 doesn't. A
  // step of 0 is skipped because the modulo would divide by zero.
  return std::ranges::count(WinsCount, count) > 0 ||
         std::ranges::any_of(WinsMultipleBy, [count](int step) { return step != 0 && count % step == 0; });
}

const TrendProviderConfig* TrendsConfigContainer::Find(TrendType type) const {
  const auto config = std::ranges::find(TrendProviderConfigs, type, &TrendProviderConfig::TrendType);
  return config == TrendProviderConfigs.end() ? nullptr : &*config;
}

}  // namespace trends
