#include "ui/views/page_transitions.h"

#include "ui/views/modal_window_transition.h"
#include "ui/windows/windows_manager.h"

namespace ui {

WindowTransition MakePageTransition(const WindowsManager& manager, PageMove move) {
  struct Way {
    VardTransitionType type;
    ModalOpenType card;
    VardTransitionDirection screen;
  };
  // In the order of the enumerators.
  constexpr std::array Ways{
      Way{VardTransitionType::Forward, ModalOpenType::New, VardTransitionDirection::DownToUp},
      Way{VardTransitionType::Back, ModalOpenType::New, VardTransitionDirection::UpToDown},
      Way{VardTransitionType::Forward, ModalOpenType::Change, VardTransitionDirection::FromRightToLeft},
      Way{VardTransitionType::Back, ModalOpenType::Change, VardTransitionDirection::FromLeftToRight}};
  const Way& way = Ways[static_cast<std::size_t>(move)];
  if (manager.IsTablet()) return std::make_shared<ModalWindowTransition>(way.type, way.card);
  if (way.card == ModalOpenType::New) return std::make_shared<VardTransition>(way.type, way.screen);
  return std::make_shared<VardTransitionWithFading>(way.type, way.screen);
}

}  // namespace ui
