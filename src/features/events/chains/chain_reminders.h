// The five reminder notifications for a chain event (see chain_event.h). They appear on the event's first and
// second day, and when five days, three days and one day are left.
//
//   const ChainReminders Reminders("storybook_notiffication_", "um_book_notiffication_{0}d",
//                                  "um_book_notiffication_{0}l", ClockTime(18, 28));
//   Reminders.AddTo(plan, event);
#pragma once

#include <array>

#include "platform/notifications/reminder_plan.h"

namespace events {

class ChainEvent;

// A ReminderPlan refers to the strings in this object, so this object must outlive the plan.
class ChainReminders {
 public:
  // `dayKeyFormat` is the localization key for the first two days, and `daysLeftKeyFormat` the one for
  // reminders that count the remaining days. {0} is the number of days. "_title" and "_body" are appended to
  // the keys.
  ChainReminders(std::string_view idPrefix, std::string_view dayKeyFormat, std::string_view daysLeftKeyFormat,
                 base::TimeSpan timeOfDay);
  ChainReminders(const ChainReminders&) = delete;

  void AddTo(platform::ReminderPlan& plan, const ChainEvent& event) const;

 private:
  static constexpr std::size_t Count = 5;
  struct RuleStrings {  // ReminderRule only refers to its strings
    std::string id;
    std::string titleKey;
    std::string textKey;
  };

  std::array<RuleStrings, Count> _ruleStrings;
  std::array<platform::ReminderRule, Count> _rules;
};

}  // namespace events
