// Functions for closing a page that was opened from the options.
#pragma once

#include <string_view>

#include "menu/features.h"

namespace menu {

// Closes both the page and the options, and then calls the callbacks in `model`.
void CloseWithOptions(ui::WindowsManager& windows, std::string_view screen, OptionsPageModel model);
void BackToOptions(ui::WindowsManager& windows, std::string_view screen);

}  // namespace menu
