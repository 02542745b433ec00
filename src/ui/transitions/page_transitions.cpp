#include "ui/transitions/page_transitions.h"

#include "ui/transitions/modal_window_transition.h"
#include "ui/windows/windows_manager.h"

namespace ui {

namespace {
WindowTransition MakeCardTransition(PageChange change) {
  using enum VardTransitionType;
  switch (change) {
    case PageChange::OpenFirstPage:
      return std::make_shared<ModalWindowTransition>(Forward, ModalOpenType::New);
    case PageChange::CloseAllPages:
      return std::make_shared<ModalWindowTransition>(Back, ModalOpenType::New);
    case PageChange::OpenNextPage:
      return std::make_shared<ModalWindowTransition>(Forward, ModalOpenType::Change);
    case PageChange::GoBack:
      return std::make_shared<ModalWindowTransition>(Back, ModalOpenType::Change);
  }
  return {};
}

WindowTransition MakeFullScreenTransition(PageChange change) {
  using enum VardTransitionType;
  using enum VardTransitionDirection;
  switch (change) {
    case PageChange::OpenFirstPage:
      return std::make_shared<VardTransition>(Forward, DownToUp);
    case PageChange::CloseAllPages:
      return std::make_shared<VardTransition>(Back, UpToDown);
    case PageChange::OpenNextPage:
      return std::make_shared<VardTransitionWithFading>(Forward, FromRightToLeft);
    case PageChange::GoBack:
      return std::make_shared<VardTransitionWithFading>(Back, FromLeftToRight);
  }
  return {};
}
}  // namespace

WindowTransition MakePageTransition(const WindowsManager& manager, PageChange change) {
  return manager.IsTablet() ? MakeCardTransition(change) : MakeFullScreenTransition(change);
}

}  // namespace ui
