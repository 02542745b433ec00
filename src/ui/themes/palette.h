// All colours of one theme. Code finds them by section or by key:
//
//   cell.SetColour(palette.Board.CellsColors.Selected);
//   title.SetColour(palette.GetColor(PaletteColors::Settings_TextColor));
//
// Layouts refer to them by name: color="@Settings_TextColor", color="@Hint.Target". All names are listed in
// palette_fields.inc, and the values in assets/themes/palettes.txt.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string_view>
#include <utility>

#include "base/enum_names.h"
#include "ui/themes/colors_data.h"

namespace engine {
class Engine;
}

namespace ui {

// These numbers are saved, so they must not change.
enum class ThemeState { White = 0, Sepia = 1, Black = 2, Color = 3 };
constexpr auto NamesOf(ThemeState) {
  using enum ThemeState;
  return base::EnumNames<ThemeState>(
      {{White, "White"}, {Sepia, "Sepia"}, {Black, "Black"}, {Color, "Color"}});
}

enum class PaletteColors {
#define COLOR(number, key, field) key = number,
#include "ui/themes/palette_fields.inc"
};
constexpr auto NamesOf(PaletteColors) {
  return base::EnumNames<PaletteColors>({
#define COLOR(number, key, field) {PaletteColors::key, #key},
#include "ui/themes/palette_fields.inc"
  });
}

struct Palette {
  using Colour = base::Colour;

  ColorsData::SettingsPalette Settings;
  ColorsData::GameButtons Buttons;
  ColorsData::GeneralPalette General;
  ColorsData::PopupsColors Popups;
  ColorsData::BoardColors Board;
  ColorsData::StatisticsColors Statistics;
  ColorsData::ActionSheetPalette ActionSheet;
  ColorsData::UnlockedDifficulty Difficulty;
  ColorsData::Tutorial Tutor;
  ColorsData::GameInterPalette GameInter;
  ColorsData::AutocompleteColors Autocomplete;
  ColorsData::DiffProgressColors DiffProgress;
  ColorsData::SudokuOfTheDay SudokuOfTheDay;
  ColorsData::SegmentedControls SegmentedControls;
  ColorsData::BestScores BestScores;
  ColorsData::Tooltips Tooltips;
  ColorsData::TrendColors Trend;
  ColorsData::HintColors Hint;
  Colour BackgroundColor, BackgroundTopColor, BackgroundBottomColor, SplashIconShadow, ButtonShadowColor,
      DisabledVardToggleeBackColor, VardToggleTintColor, ButtonColorNoInternet, ButtonColorNoInternetText,
      GameBoardTextColor, AdWarningLoaderColor, TimerBackground, TimerShadow, MeWindowStatisticsTabletBlock,
      MeWindowStatisticsPhoneBack, ScorePopupBack;
  Colour Sun, SunIcon, WinTrend;
  Colour LevelHills, LevelControls, LevelToolOn;
  Colour MenuMeadow, MenuMeadowShade, MenuSlope, MenuFlowers;
  Colour QuietButton;
  Colour Chosen;      // the background of a chosen tab or menu row
  Colour RaisedEdge;  // the colour of a white button is multiplied by this one to get that of its lower edge

  // Some themes show the cages of a killer board in several colours. Each cage then uses one of these groups
  // of colours. The groups are numbered from 1.
  ColorsData::GroupColors Multicolor;
  std::map<std::uint8_t, ColorsData::GroupColors> Groups;
  bool IsMulticolor() const { return !Groups.empty(); }

  // Throws std::out_of_range if the colour doesn't exist.
  Colour GetColor(PaletteColors paletteColor) const;
  // Returns the colour from `Groups[colorIndex]`, or GetColor(paletteColor) if it doesn't exist.
  Colour GetColor(PaletteColors paletteColor, std::uint8_t colorIndex) const;
  std::optional<Colour> Find(PaletteColors paletteColor) const;
  // Finds a colour by the name that is used in layouts.
  std::optional<Colour> Find(std::string_view name) const;
};
using IPalette = Palette;

// The palettes of all themes.
class PaletteDictionary {
 public:
  // Logs missing and invalid colours. Replaces an invalid value with the one from the first theme.
  static PaletteDictionary Load(const engine::Engine& engine);
  static PaletteDictionary Read(std::string_view table, std::string_view name);

  const Palette& operator[](ThemeState theme) const { return _palettes.at(static_cast<std::size_t>(theme)); }

 private:
  std::array<Palette, base::GetEnumValues<ThemeState>().size()> _palettes;
};

}  // namespace ui
