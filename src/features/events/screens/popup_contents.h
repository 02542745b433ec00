// Components that events put into the shared popups. Their layouts must set a height with a LayoutElement or
// a Column.
#pragma once

#include "engine/scene/component.h"
#include "features/events/screens/events_ui.h"

namespace engine {
class Text;
}  // namespace engine
namespace ui {
class PictureHolder;
}

namespace events {

// Base class for the content of the finish popup. Can be used directly for a picture that needs no code.
class CommonFinishPopupContent : public engine::Component {
 public:
  virtual void Show(EventInstance&) {}  // the event outlives this component
};

// Shows the picture of the event's first award in the finish popup. If the picture couldn't be loaded, it is
// requested again each time the popup's content becomes visible.
class CommonFinishAwardContent final : public CommonFinishPopupContent {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: award (a PictureHolder)
  void Show(EventInstance& event) override;
  void OnEnable() override;

 private:
  base::Ref<ui::PictureHolder> _award;
};

// A page of the tutorial popup or the reward popup.
class CommonSliderPage : public engine::Component {
 public:
  // Fields:
  //   key        localization key
  //   words      shows the text
  //   award      optional PictureHolder for the award
  //   withAward  optional node that is visible only while the award's picture is
  //   counter    optional text for CommonPage::Counter
  void Describe(engine::Fields& fields) override;
  virtual void Show(EventInstance& event, const CommonPage& page);

 private:
  std::string _localizationKey;
  base::Ref<engine::Text> _text;
  base::Ref<ui::PictureHolder> _award;
  base::Ref<engine::Node> _shownWithAward;
  base::Ref<engine::Text> _counter;
};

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
