#include "ui/themes/theme_table.h"

#include "base/runtime.h"
#include "base/text.h"

namespace ui {

namespace {
std::string_view TakeWord(std::string_view& line) {
  constexpr std::string_view Blanks = " \t\r";
  line.remove_prefix(std::min(line.find_first_not_of(Blanks), line.size()));
  const std::string_view word = line.substr(0, line.find_first_of(Blanks));
  line.remove_prefix(word.size());
  return word;
}
}  // namespace

std::vector<ThemeTableRow> ReadThemeTable(std::string_view text) {
  std::vector<ThemeTableRow> rows;
  for (int number = 1; !text.empty(); ++number) {
    std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    ThemeTableRow row{number, TakeWord(line), {}};
    if (row.name.empty() || row.name.starts_with("//")) continue;
    for (std::string_view word = TakeWord(line); !word.empty(); word = TakeWord(line))
      row.values.push_back(word);
    rows.push_back(std::move(row));
  }
  return rows;
}

void ReportThemeFault(std::string_view file, const ThemeTableRow& row, std::string_view fault) {
  base::LogError(base::Format("{0}.txt:{1}", file, row.line), fault);
}

}  // namespace ui
