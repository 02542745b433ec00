#include "platform/services/stack_trace.h"

#include <regex>

#include "base/number_text.h"
#include "base/text.h"
#include "core/json/json_value.h"

namespace platform {

using core::Json;

std::string ConvertStackTraceToJson(std::string_view stackTrace) {
  constexpr std::string_view UnknownFile = "<filename unknown>";
  // The groups are the class, the method, the file and the line number.
  static const std::string Call = R"((\S+)\.([^\s.]+)\s?\(.*\))";
  static const std::regex PlainFormat(Call), FormatWithFile(Call + R"( .*[/|\\](.+):(\d+))");

  const std::vector<std::string> lines = base::Split(stackTrace, '\n');
  const bool containFiles = std::regex_search(lines.front(), FormatWithFile);
  const std::regex& format = containFiles ? FormatWithFile : PlainFormat;
  Json::List frames;
  if (!std::regex_search(lines.front(), format)) return Json(std::move(frames)).ToText();
  for (const std::string& line : lines) {
    std::smatch frame;
    if (!std::regex_search(line, frame, format)) continue;
    const std::string type = frame.str(1), file = frame.str(3);  // `file` is empty in the plain format
    const bool isFileKnown = !file.empty() && file != UnknownFile;
    frames.push_back(Json::Object{{"class", type},
                                  {"method", frame.str(2)},
                                  {"file", isFileKnown ? file : type},
                                  {"line", base::ParseNumber<int>(frame.str(4)).value_or(0)}});
  }
  return Json(std::move(frames)).ToText();
}

}  // namespace platform
