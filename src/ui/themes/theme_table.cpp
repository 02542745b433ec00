#include "ui/themes/theme_table.h"

#include "base/runtime.h"
#include "base/text.h"

namespace ui {

std::vector<ThemeTableRow> ReadThemeTable(std::string_view text) {
  std::vector<ThemeTableRow> rows;
  for (int lineNumber = 1; !text.empty(); ++lineNumber) {
    std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    ThemeTableRow row{.line = lineNumber, .name = base::TakeWord(line), .values = {}};
    const bool isComment = row.name.starts_with("//");
    if (row.name.empty() || isComment) continue;
    for (std::string_view word = base::TakeWord(line); !word.empty(); word = base::TakeWord(line))
      row.values.push_back(word);
    rows.push_back(std::move(row));
  }
  return rows;
}

void ReportThemeError(std::string_view file, const ThemeTableRow& row, std::string_view fault) {
  base::LogError(base::Format("{0}.txt:{1}", file, row.line), fault);
}

}  // namespace ui
