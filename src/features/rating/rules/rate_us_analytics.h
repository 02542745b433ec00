// The analytics events of the rating prompt.
#pragma once

#include <string_view>
#include <vector>

#include "base/enum_names.h"

namespace rating {

struct RateUsAnalytics {
  enum class Type { custom, standart };  // our own window, the system's dialog
  enum class Placement { core, dc, liveops, todaysgoals, custom_2, custom_3 };
  enum class RateFailedReason {
    level_failed,
    previous_level_failed,
    days_after_rate,
    crash,
    anr,
    no_internet,
    other
  };
  enum class PopupAction { yes, no };
  enum class Reason { planned, extended };
  enum class LocalizationFailedReason { read_exception, download_error };

  static void SendDisplay(int wins, Type type, Placement placement, Reason reason);
  static void SendFailed(int wins, std::vector<RateFailedReason> reasons, Type type, Placement placement);
  static void SendAction(int wins, PopupAction action, Placement placement);
  static void SendLocalizationFailed(std::string_view source, LocalizationFailedReason reason,
                                     std::string_view message);
};
constexpr auto NamesOf(RateUsAnalytics::Type) {
  using enum RateUsAnalytics::Type;
  return base::EnumNames<RateUsAnalytics::Type>({{custom, "custom"}, {standart, "standart"}});
}
constexpr auto NamesOf(RateUsAnalytics::Placement) {
  using enum RateUsAnalytics::Placement;
  return base::EnumNames<RateUsAnalytics::Placement>({{core, "core"},
                                                      {dc, "dc"},
                                                      {liveops, "liveops"},
                                                      {todaysgoals, "todaysgoals"},
                                                      {custom_2, "custom_2"},
                                                      {custom_3, "custom_3"}});
}
constexpr auto NamesOf(RateUsAnalytics::RateFailedReason) {
  using enum RateUsAnalytics::RateFailedReason;
  return base::EnumNames<RateUsAnalytics::RateFailedReason>({{level_failed, "level_failed"},
                                                             {previous_level_failed, "previous_level_failed"},
                                                             {days_after_rate, "days_after_rate"},
                                                             {crash, "crash"},
                                                             {anr, "anr"},
                                                             {no_internet, "no_internet"},
                                                             {other, "other"}});
}

}  // namespace rating
