// The two ways out of a page that was opened from the options.
#pragma once

#include <string_view>

#include "menu/features.h"

namespace menu {

// Done. Takes a copy of the model, for the page may end with its window.
void CloseWithOptions(ui::WindowsManager& windows, std::string_view screen, OptionsPageModel model);
void BackToOptions(ui::WindowsManager& windows, std::string_view screen);

}  // namespace menu
