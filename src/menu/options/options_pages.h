// Functions for closing a page that was opened from the options.
#pragma once

#include <string_view>

#include "menu/features.h"

namespace menu {

// Closes both the page and the options. Call this when the player taps "Done". `model` is passed by value,
// because the page's own copy may be destroyed together with its window.
void CloseWithOptions(ui::WindowsManager& windows, std::string_view screen, OptionsPageModel model);
void BackToOptions(ui::WindowsManager& windows, std::string_view screen);

}  // namespace menu
