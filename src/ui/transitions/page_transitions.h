// Transitions for windows such as the options, which appear as cards on tablets and fill the screen on
// phones.
//
//   manager.Open<SettingsController>(model, false, MakePageTransition(manager, PageChange::OpenNextPage));
#pragma once

#include "ui/windows/window.h"

namespace ui {

enum class PageChange {
  OpenFirstPage,  // opens the first page, which slides in from the bottom
  CloseAllPages,  // closes the first page, together with any pages above it
  OpenNextPage,   // opens another page, which slides in from the right
  GoBack          // goes back to the previous page
};

WindowTransition MakePageTransition(const WindowsManager& manager, PageChange change);

}  // namespace ui
