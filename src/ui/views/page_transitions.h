// How windows such as the options come and go: cards on tablets, whole screens on phones.
//
//   manager.Open<SettingsController>(model, false, MakePageTransition(manager, PageMove::Enter));
#pragma once

#include "ui/windows/window.h"

namespace ui {

enum class PageMove {
  Rise,   // the first page comes from below
  Sink,   // and goes, with all that was opened from it
  Enter,  // a page comes from the side, in the place of the one before
  Leave   // and gives that its place back
};

WindowTransition MakePageTransition(const WindowsManager& manager, PageMove move);

}  // namespace ui
