// Functions that close a page which was opened from the options.
#pragma once

#include <string_view>

#include "menu/features.h"

namespace menu {

// For the button "Done", which also closes the options. The model is copied, because the page may be
// destroyed together with its window.
void CloseWithOptions(ui::WindowsManager& windows, std::string_view screen, OptionsPageModel model);
void BackToOptions(ui::WindowsManager& windows, std::string_view screen);

}  // namespace menu
