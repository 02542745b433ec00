// Keys of the tournament colours, which are defined in themes/modules/Tournaments.txt.
#pragma once

#include "base/colour.h"
#include "base/enum_names.h"
#include "ui/themes/theme_manager.h"

namespace tournaments {

// Gives the tournament windows their colours from the current theme. A key is turned into its text
// name, the theme manager is asked for that name, and white stands in when it has no such colour.
enum class TournamentsThemeColorsKey {
  tn_title = 0,
  tn_description = 1,
  tn_widget_asc = 12,
  tn_widget_desc = 13,
  tn_player = 15,
  tn_player_highlighted = 16
};
// The theme is searched by these texts, not by the enum's numbers, so a renamed text must also be
// renamed in the theme, and a new key needs a pair here.
constexpr auto NamesOf(TournamentsThemeColorsKey) {
  using enum TournamentsThemeColorsKey;
  return base::EnumNames<TournamentsThemeColorsKey>({{tn_title, "tn_title"},
                                                     {tn_description, "tn_description"},
                                                     {tn_widget_asc, "tn_widget_asc"},
                                                     {tn_widget_desc, "tn_widget_desc"},
                                                     {tn_player, "tn_player"},
                                                     {tn_player_highlighted, "tn_player_highlighted"}});
}

inline base::Colour GetThemeColour(TournamentsThemeColorsKey key) {
  return ui::ThemeManager::GetColorStatic(base::NameOf(key)).value_or(base::Colour::White());
}

}  // namespace tournaments
