// Converts stack traces for crash reports.
#pragma once

#include <string>
#include <string_view>

namespace platform {

// Returns a JSON list with the class, the method, the file and the line number of each call:
//
//   UI.Menu.Open () (at src/Menu:42)   {"class":"UI.Menu","method":"Open","file":"Menu","line":42}
//   UI.Menu.Open ()                    {"class":"UI.Menu","method":"Open","file":"UI.Menu","line":0}
//
// The first line determines which of the two formats is expected. If it has neither, the list is empty. Other
// lines that don't have this format are left out.
std::string ConvertStackTraceToJson(std::string_view stackTrace);

}  // namespace platform
