// Functions that close a page which the player has opened from the options.
#pragma once

#include <string_view>

#include "menu/features.h"

namespace menu {

// Closes the page together with the options, when the player taps "Done". `model` is passed by value, because
// the page may be destroyed together with its window.
void CloseWithOptions(ui::WindowsManager& windows, std::string_view screen, OptionsPageModel model);
void BackToOptions(ui::WindowsManager& windows, std::string_view screen);

}  // namespace menu
