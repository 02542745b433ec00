// The colours of the current theme, for the screens of the daily challenge.
#pragma once

#include "ui/themes/theme_manager.h"

namespace daily {

inline base::Colour GetThemeColour(std::string_view key) {  // white if the theme doesn't define the colour
  return ui::ThemeManager::GetColorStatic(key).value_or(base::Colour::White());
}

}  // namespace daily
