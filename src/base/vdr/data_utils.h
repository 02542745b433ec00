// Path functions for tools that create packages. Currently unused.
#pragma once

#include <string>
#include <string_view>
#include <utility>

namespace base::data_utils {

std::string GetDirectoryName(std::string_view path);  // the last part of a folder path
// Returns the part of the path that begins with its first "Assets/", or the whole path if there is none.
std::string ToAssetsPath(std::string_view path);
std::string FileName(std::string_view path);  // the part after the last "/"
// Returns the parts before and after the last "/". If there is no "/", the first part is empty. If `path` has
// fewer than two characters, both parts are empty.
std::pair<std::string, std::string> SeparatePath(std::string_view path);

}  // namespace base::data_utils
