// Positions the story book and its buttons on the screen (see book_layout.h). They are children of this
// component's node, which covers the canvas.
#pragma once

#include "ui/device/device_specific.h"
#include "ui/device/safe_area.h"

namespace book {

class EventsBookStoryScreenButtons;

class EventsBookStoryBookContentConfigurator final : public engine::Component {
 public:
  // Fields: book, leftPage, rightPage, timer, safeArea, buttonSize.
  void Describe(engine::Fields& fields) override;
  void Initialize(EventsBookStoryScreenButtons& buttons);

 private:
  void UpdateLayout();

  base::Ref<engine::Node> _book;
  base::Ref<engine::Node> _leftPage;
  base::Ref<engine::Node> _rightPage;
  base::Ref<engine::Node> _timer;
  base::Ref<ui::SafeAreaContent> _safeArea;
  ui::DeviceSpecificVector2 _buttonSize;
  base::Ref<EventsBookStoryScreenButtons> _buttons;
};

}  // namespace book
