#include "ui/views/page_transitions.h"

#include "ui/views/modal_window_transition.h"
#include "ui/windows/windows_manager.h"

namespace ui {

WindowTransition MakePageTransition(const WindowsManager& manager, PageChange change) {
  struct Style {
    VardTransitionType type;
    ModalOpenType card;
    VardTransitionDirection screen;
  };
  // indexed by PageChange
  constexpr std::array Styles{
      Style{VardTransitionType::Forward, ModalOpenType::New, VardTransitionDirection::DownToUp},
      Style{VardTransitionType::Back, ModalOpenType::New, VardTransitionDirection::UpToDown},
      Style{VardTransitionType::Forward, ModalOpenType::Change, VardTransitionDirection::FromRightToLeft},
      Style{VardTransitionType::Back, ModalOpenType::Change, VardTransitionDirection::FromLeftToRight}};
  const Style& style = Styles[static_cast<std::size_t>(change)];
  if (manager.IsTablet()) return std::make_shared<ModalWindowTransition>(style.type, style.card);
  if (style.card == ModalOpenType::New) return std::make_shared<VardTransition>(style.type, style.screen);
  return std::make_shared<VardTransitionWithFading>(style.type, style.screen);
}

}  // namespace ui
