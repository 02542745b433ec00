// The five reminders of a chain: on its first day, its second, and when five days, three and one are left.
//
//   const ChainReminders Reminders("storybook_notiffication_", "um_book_notiffication_{0}d",
//                                  "um_book_notiffication_{0}l", At(18, 28));
//   Reminders.AddTo(plan, event);
#pragma once

#include <array>

#include "platform/notifications/reminder_plan.h"

namespace events {

class ChainEvent;

// A plan refers to their ids and keys, so they must outlive it.
class ChainReminders {
 public:
  // Its texts are "<key>_title" and "<key>_body", with the number of the day, or of the days left, for {0}.
  ChainReminders(std::string_view idPrefix, std::string_view dayKey, std::string_view leftKey,
                 base::TimeSpan timeOfDay);
  ChainReminders(const ChainReminders&) = delete;

  void AddTo(platform::ReminderPlan& plan, const ChainEvent& event) const;

 private:
  static constexpr std::size_t Count = 5;
  std::array<std::array<std::string, 3>, Count> _names;  // id, title, text
  std::array<platform::ReminderRule, Count> _rules;
};

}  // namespace events
