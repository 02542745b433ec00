// Reads the tables in assets/themes and the colour tables of event packs (themes/colours.txt). Each line
// consists of a name and its values, separated by spaces. Lines that begin with "//" are comments.
#pragma once

#include <string_view>
#include <vector>

namespace ui {

struct ThemeTableRow {
  int line = 0;
  std::string_view name;
  std::vector<std::string_view> values;
};

// The result refers to `text`, so `text` must outlive it.
std::vector<ThemeTableRow> ReadThemeTable(std::string_view text);

// Logs an error with the position in the file, such as "themes/palettes.txt:12: unknown colour".
void ReportThemeError(std::string_view file, const ThemeTableRow& row, std::string_view fault);

}  // namespace ui
