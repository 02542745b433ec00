// Transitions for windows such as the options, which appear as cards on tablets and fill the screen on
// phones.
//
//   manager.Open<SettingsController>(model, false, MakePageTransition(manager, PageMove::Enter));
#pragma once

#include "ui/windows/window.h"

namespace ui {

enum class PageMove {
  Rise,   // opens the first page, which slides in from the bottom
  Sink,   // closes the first page, together with any pages above it
  Enter,  // opens another page, which slides in from the right
  Leave   // goes back to the previous page
};

WindowTransition MakePageTransition(const WindowsManager& manager, PageMove move);

}  // namespace ui
