// Converts stack traces for crash reports.
#pragma once

#include <string>
#include <string_view>

namespace platform {

// Returns a JSON list with the class, the method, the file and the line number of each call. Each line must
// have the form "Class.Method (arguments)" or "Class.Method (arguments) (at folder/file:12)". The first line
// determines which of them is expected. If it has neither form, the list is empty.
std::string ConvertStackTraceToJson(std::string_view stackTrace);

}  // namespace platform
