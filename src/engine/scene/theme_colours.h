// Theme colours in layouts, such as color="@Board_NumberColors_Const". The engine updates these fields when
// the theme changes.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"
#include "base/signal.h"

namespace engine {

class Engine;
class Node;

// Provides the theme colours that layouts refer to as `@key` and `@theme:key`. When `Changed` is raised, the
// engine updates all fields with such colours.
class IColourSource {
 public:
  virtual ~IColourSource() = default;
  // `theme` is empty for the game's own theme. Returns std::nullopt if the key is unknown.
  virtual std::optional<base::Colour> FindColour(std::string_view theme, std::string_view key) const = 0;
  base::Signal<> Changed;
};

struct ThemeColour {
  // The path to the field through the records and lists that contain it, such as "colours/normal" or
  // "rows[2]/tint".
  std::string field;
  std::string theme;  // empty for the game's own theme
  std::string key;
};

// Parses "@key" or "@theme:key".
ThemeColour ParseThemeColour(std::string_view text);
// Returns white if the engine has no colour source yet, and std::nullopt if the key is unknown.
std::optional<base::Colour> FindThemeColour(const Engine& engine, const ThemeColour& colour);

// Updates all fields that follow the theme, in the components of all scenes and of the persistent nodes.
void ApplyThemeColours(Engine& engine);
// Only updates the components on `root` and below it, with the colours of `source`. They keep these colours
// until all fields are updated again.
void ApplyThemeColours(Node& root, const IColourSource& source);

}  // namespace engine
