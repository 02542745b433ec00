#include "features/book/screens/book_configurator.h"

#include "features/book/rules/book_layout.h"
#include "features/book/screens/book_buttons.h"

namespace book {

namespace {
BookDevice CurrentDevice() {
  if (!core::ScreenUtils::IsTablet()) return BookDevice::Phone;
  return core::ScreenUtils::IsLandscape() ? BookDevice::TabletLandscape : BookDevice::TabletPortrait;
}
}  // namespace

void EventsBookStoryBookContentConfigurator::Describe(engine::Fields& fields) {
  fields("book", _book);
  fields("leftPage", _leftPage);
  fields("rightPage", _rightPage);
  fields("timer", _timer);
  fields("safeArea", _safeArea);
  fields("buttonSize", _buttonSize);
}

void EventsBookStoryBookContentConfigurator::Initialize(EventsBookStoryScreenButtons& buttons) {
  _buttons = buttons;
  // Applied is raised by the call to Apply() below, and again whenever the screen size changes.
  Listen(_safeArea->Applied, [this] { UpdateLayout(); });
  _safeArea->Apply();
}

void EventsBookStoryBookContentConfigurator::UpdateLayout() {
  const BookLayout layout = CalculateBookLayout({.Device = CurrentDevice(),
                                                 .CanvasHeight = node().Size().y,
                                                 .SafeArea = _safeArea->node().BoundsIn(node()),
                                                 .TimerBottom = _timer->BoundsIn(node()).y,
                                                 .BookHeight = _book->Size().y,
                                                 .PageWidth = _rightPage->Size().x,
                                                 .ButtonHeight = _buttonSize.Value().y});
  _book->SetPivot(layout.Pivot);
  _book->SetPosition(layout.Position);
  _book->SetScale(layout.Scale);
  _buttons->MainButtonNode().SetSize(_buttonSize.Value());
  _buttons->MainButtonNode().SetLocalPosition(layout.ButtonCentre);
  _buttons->ConfigureLayout(node().LocalRect(), _leftPage->BoundsIn(node()), _rightPage->BoundsIn(node()));
}

}  // namespace book
