// Records in an event's resource pack that list the pages of the tutorial popup and the reward popup.
#pragma once

#include <span>

#include "features/events/screens/events_ui.h"

namespace events {

// A record in a pack that lists the pages of a popup:
//   <EventPages> <page value="./layouts/tutorial_1"/> … </EventPages>
struct EventPages {
  static constexpr std::string_view RecordName = "EventPages";
  std::vector<engine::Template> Pages;

  void Describe(engine::Fields& fields);
  std::vector<CommonPage> ToPages() const;
};

// A record in a pack that lists the layouts of a reward popup.
struct RewardPageLayouts {
  struct Item {
    EventsRewardType RewardType{};
    engine::Template RewardPage;
    void Describe(engine::Fields& fields);  // Fields: type, page
  };
  engine::Template AwardPageSolo;
  engine::Template AwardPageAdditional;  // used if the popup also has pages for other rewards
  std::vector<Item> CommonRewardPages;

  void Describe(engine::Fields& fields);  // Fields: solo, additional, reward (a list)
  // Returns the page for the event's award, followed by the pages for `rewards`. The localization keys for
  // amounts begin with `counterKeysPrefix`.
  std::vector<CommonPage> ToPages(const EventInstance& event, std::span<const EventsReward> rewards,
                                  std::string_view counterKeysPrefix) const;

 private:
  engine::Template GetRewardPage(EventsRewardType type) const;  // returns an unset template if there is none
};

}  // namespace events
