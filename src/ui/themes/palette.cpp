#include "ui/themes/palette.h"

#include <algorithm>
#include <functional>
#include <set>
#include <span>
#include <stdexcept>
#include <unordered_map>

#include "base/number_text.h"
#include "base/runtime.h"
#include "base/text.h"
#include "engine/content/assets.h"
#include "ui/themes/theme_table.h"

namespace ui {

using base::Colour;

// --- finding a colour

namespace {
struct ColourAccessor {
  Colour (*get)(const Palette& palette);
  void (*set)(Palette& palette, Colour colour);
};

// Maps colour names to the fields of a palette. Layouts and the palette file contain these names.
const std::unordered_map<std::string_view, ColourAccessor>& GetColourAccessors() {
#define ACCESS(field)                                                   \
  {                                                                     \
    [](const Palette& palette) { return palette.field; },               \
        [](Palette& palette, Colour colour) { palette.field = colour; } \
  }
  static const std::unordered_map<std::string_view, ColourAccessor> fields{
#define COLOR(number, key, field) {#key, ACCESS(field)},
#define FIELD(name, field) {name, ACCESS(field)},
#include "ui/themes/palette_fields.inc"
  };
#undef ACCESS
  return fields;
}

using GroupField = Colour ColorsData::GroupColors::*;

// Returns the member of GroupColors that stores this colour, or null if groups don't have this colour.
GroupField FindGroupField(PaletteColors key) {
  using enum PaletteColors;
  using Group = ColorsData::GroupColors;
  static constexpr std::pair<PaletteColors, GroupField> Fields[]{
      {MulticolorPalette_Board_Default, &Group::Default},
      {MulticolorPalette_Board_Selected, &Group::Selected},
      {MulticolorPalette_Board_NearSelected, &Group::NearSelected},
      {MulticolorPalette_Board_NumberSelected, &Group::NumberSelected},
      {MulticolorPalette_Board_Lines, &Group::Lines},
      {MulticolorPalette_Board_ZoomPopover, &Group::ZoomPopover},
      {MulticolorPalette_Board_Error, &Group::Error}};
  const auto* entry = std::ranges::find(Fields, key, &std::pair<PaletteColors, GroupField>::first);
  return entry == std::end(Fields) ? nullptr : entry->second;
}

// Returns a colour of Palette::Groups. Returns std::nullopt if the palette doesn't have a group with this
// number, or if the key isn't one of the colours in GroupColors.
std::optional<Colour> FindGroupColour(const Palette& palette, PaletteColors key, std::uint8_t groupNumber) {
  const auto field = FindGroupField(key);
  if (!field) return std::nullopt;
  const auto group = palette.Groups.find(groupNumber);
  return group == palette.Groups.end() ? std::nullopt : std::optional(group->second.*field);
}
}  // namespace

std::optional<Colour> Palette::Find(PaletteColors paletteColor) const {
  // If a theme shows cages in several colours, the first group represents all of them.
  constexpr std::uint8_t FirstCageGroup = 1;
  if (const auto cageColour = FindGroupColour(*this, paletteColor, FirstCageGroup)) return cageColour;
  switch (paletteColor) {
#define COLOR(number, key, field) \
  case PaletteColors::key:        \
    return field;
#include "ui/themes/palette_fields.inc"
  }
  return std::nullopt;
}

Colour Palette::GetColor(PaletteColors paletteColor) const {
  if (const auto found = Find(paletteColor)) return *found;
  throw std::out_of_range("paletteColor");
}

Colour Palette::GetColor(PaletteColors paletteColor, std::uint8_t colorIndex) const {
  const std::optional<Colour> groupColour = FindGroupColour(*this, paletteColor, colorIndex);
  return groupColour ? *groupColour : GetColor(paletteColor);
}

std::optional<Colour> Palette::Find(std::string_view name) const {
  const auto accessor = GetColourAccessors().find(name);
  return accessor == GetColourAccessors().end() ? std::nullopt : std::optional(accessor->second.get(*this));
}

// --- loading the palettes

namespace {
using SetColour = std::function<void(Palette&, Colour)>;

void SetPressedTextAlpha(Palette& palette, Colour colour) {
  ColorsData::GameButtons& buttons = palette.Buttons;
  for (ColorsData::ButtonColors* button :
       {&buttons.DefaultButton, &buttons.TextButton, &buttons.SettingsButton, &buttons.WinTextButton,
        &buttons.WinMainButton})
    button->TextPressedA = colour.a;
}

// Returns the member of GroupColors for a name such as "Selected", or null if the name is unknown.
GroupField FindGroupFieldByName(const std::string& colourName) {
  for (const auto& [paletteColour, paletteColourName] : NamesOf(PaletteColors{}))
    if (paletteColourName == "MulticolorPalette_Board_" + colourName) return FindGroupField(paletteColour);
  return nullptr;
}

// Returns the setter for a colour name such as "Cages.3.Selected", or null if the name is unknown.
SetColour FindGroupColourSetter(std::string_view name) {
  const std::vector<std::string> nameParts = base::Split(name, '.');
  const bool isGroupColour = nameParts.size() == 3 && nameParts[0] == "Cages" && nameParts[1].size() == 1;
  if (!isGroupColour) return nullptr;
  const auto group = static_cast<std::uint8_t>(nameParts[1][0] - '0');
  const auto field = FindGroupFieldByName(nameParts[2]);
  if (!field) return nullptr;
  return [group, field](Palette& palette, Colour colour) { palette.Groups[group].*field = colour; };
}

// Returns the setter for a name in the palette file, or null if the name is unknown.
SetColour FindColourSetter(std::string_view name) {
  const auto accessor = GetColourAccessors().find(name);
  if (accessor != GetColourAccessors().end()) return accessor->second.set;
  if (name == "Buttons.TextPressedA") return SetPressedTextAlpha;
  return FindGroupColourSetter(name);
}

// Parses a colour that begins with "#", or an alpha value.
std::optional<Colour> ParseValue(std::string_view text) {
  if (text.starts_with('#')) return Colour::Parse(text);
  const auto alpha = base::ParseExactNumber<float>(text);
  return alpha ? std::optional(Colour::White().WithAlpha(*alpha)) : std::nullopt;
}

// Sets one colour in the palettes of all themes. The row contains a value for each of them.
void SetColourInAllThemes(std::span<Palette> palettes, const SetColour& setColour, const ThemeTableRow& row,
                          std::string_view tableName) {
  for (std::size_t theme = 0; theme < palettes.size(); ++theme) {
    const std::string_view value = row.values[theme];
    if (value == "-") continue;  // this theme doesn't have the colour
    std::optional<Colour> colour = ParseValue(value);
    if (!colour) {
      ReportThemeError(tableName, row, "'" + std::string(value) + "' is not a colour");
      colour = ParseValue(row.values[0]);
    }
    if (colour) setColour(palettes[theme], *colour);
  }
}
}  // namespace

PaletteDictionary PaletteDictionary::Load(const engine::Engine& engine) {
  constexpr std::string_view Name = "themes/palettes";
  return Read(engine.GetAssets().ReadText(Name).value_or(""), Name);
}

PaletteDictionary PaletteDictionary::Read(std::string_view table, std::string_view name) {
  PaletteDictionary dictionary;
  const std::vector<ThemeTableRow> rows = ReadThemeTable(table);
  if (rows.empty()) {
    base::LogError(name, "no colours");
    return dictionary;
  }
  std::set<std::string_view> missingNames;
  for (const auto& [fieldName, access] : GetColourAccessors()) missingNames.insert(fieldName);
  for (const ThemeTableRow& row : rows) {
    const SetColour setColour = FindColourSetter(row.name);
    if (!setColour || row.values.size() != dictionary._palettes.size()) {
      ReportThemeError(
          name, row,
          setColour ? "the number of values doesn't match the number of themes" : "unknown colour");
      continue;
    }
    missingNames.erase(row.name);
    SetColourInAllThemes(dictionary._palettes, setColour, row, name);
  }
  for (const std::string_view fieldName : missingNames)
    base::LogError(name, "missing colour " + std::string(fieldName));
  return dictionary;
}

}  // namespace ui
