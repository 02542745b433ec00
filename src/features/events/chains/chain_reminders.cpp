/*
 * Turns a fixed table of five reminder kinds into the rules that AddTo() passes to a ReminderPlan.
 * The constructor formats everything once: it stores the strings of each rule in `_ruleStrings`,
 * then builds the entry in `_rules` that refers to them. AddTo() changes nothing in the object and
 * only combines the finished rules with the event's id, dates and screen flag.
 */
#include "features/events/chains/chain_reminders.h"

#include "base/text.h"
#include "features/events/chains/chain_event.h"

namespace events {

namespace {
// The number in the key and the day offset differ for some kinds: "day_2_" has 2 in its key but is
// sent 1 day after the start.
struct ReminderKind {
  std::string_view idPart;
  int numberInKey;
  platform::ReminderTime when;
  int days;
};
// In order of priority: if two reminders fall on the same day, only the first one in this list is sent. The
// index in the list is used as ReminderRule::Rank.
constexpr ReminderKind ReminderKinds[]{{"start_", 1, platform::ReminderTime::SoonAfterStart, 0},
                                       {"1dayleft_", 1, platform::ReminderTime::DaysBeforeFinish, 0},
                                       {"day_2_", 2, platform::ReminderTime::DaysAfterStart, 1},
                                       {"3daysleft_", 3, platform::ReminderTime::DaysBeforeFinish, 3},
                                       {"5daysleft_", 5, platform::ReminderTime::DaysBeforeFinish, 5}};
}  // namespace

ChainReminders::ChainReminders(std::string_view idPrefix, std::string_view dayKeyFormat,
                               std::string_view daysLeftKeyFormat, base::TimeSpan timeOfDay) {
  // Count must match the length of ReminderKinds: a kind beyond Count gets no rule, and a larger
  // Count would read past the end of the table.
  for (std::size_t rank = 0; rank < Count; ++rank) {
    const ReminderKind& kind = ReminderKinds[rank];
    const bool countsDaysLeft = kind.when == platform::ReminderTime::DaysBeforeFinish;
    // With the formats from the header's example, rank 2 gives "um_book_notiffication_2d" and rank
    // 3 gives "um_book_notiffication_3l".
    const std::string key = base::Format(countsDaysLeft ? daysLeftKeyFormat : dayKeyFormat, kind.numberInKey);
    RuleStrings& ownedStrings = _ruleStrings[rank];
    // The strings must be in their final place before the rule is built, because a rule that
    // referred to temporary strings would dangle.
    ownedStrings = {.id = base::Format("{0}{1}", idPrefix, kind.idPart),
                    .titleKey = key + "_title",
                    .textKey = key + "_body"};
    _rules[rank] = {.Id = ownedStrings.id,
                    .TitleKey = ownedStrings.titleKey,
                    .TextKey = ownedStrings.textKey,
                    .Rank = static_cast<int>(rank),
                    .Timing = kind.when,
                    .TimeOfDay = timeOfDay,
                    .Days = kind.days};
  }
}

void ChainReminders::AddTo(platform::ReminderPlan& plan, const ChainEvent& event) const {
  plan.Add({event.EventId(), core::LocalTime::FromUnix(event.StartDate()),
            core::LocalTime::FromUnix(event.FinishDate()), event.IsEventScreenShown()},
           _rules);
}

}  // namespace events
