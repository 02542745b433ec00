// Functions for closing a page that was opened from the options.
#pragma once

#include <string_view>

#include "menu/features.h"

namespace menu {

// Closes both the page and the options. `model` is a copy, because closing the page may destroy the original.
void CloseWithOptions(ui::WindowsManager& windows, std::string_view screen, OptionsPageModel model);
void BackToOptions(ui::WindowsManager& windows, std::string_view screen);

}  // namespace menu
