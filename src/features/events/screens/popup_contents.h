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
  base::Scope _awardSubscription;
};

}  // namespace events
