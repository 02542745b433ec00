// The files of assets/themes: lines of a name and its values, apart by blanks. A line that begins with "//"
// is a comment.
#pragma once

#include <string_view>
#include <vector>

namespace ui {

struct ThemeTableRow {
  int line = 0;
  std::string_view name;
  std::vector<std::string_view> values;
};

// They point into the text.
std::vector<ThemeTableRow> ReadThemeTable(std::string_view text);

// "themes/palettes.txt:12: unknown colour 'Sunn'"
void ReportThemeFault(std::string_view file, const ThemeTableRow& row, std::string_view fault);

}  // namespace ui
