// Fields with a colour of the theme (color="@Board_NumberColors_Const"): which they are, and how they follow.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"

namespace engine {

class Engine;

struct ThemeColour {
  std::string field;  // its path through records and lists: "colours/normal", "rows[2]/tint"
  std::string theme;  // empty: the game's own
  std::string key;
};

// "@key" or "@theme:key".
ThemeColour ParseThemeColour(std::string_view text);
// White as long as nobody gives colours; none for an unknown key.
std::optional<base::Colour> FindThemeColour(const Engine& engine, const ThemeColour& colour);

// Writes these fields again in every component of all scenes, as the colours are now.
void WriteThemeColours(Engine& engine);

}  // namespace engine
