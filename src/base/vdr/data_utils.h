// Returns parts of paths. These functions are meant for tools that create packages.
#pragma once

#include <string>
#include <string_view>
#include <utility>

namespace base::data_utils {

std::string GetDirectoryName(std::string_view path);  // the last part of a folder's path
// Returns the part from the first "Assets/" to the end, or the whole path if it isn't there.
std::string ToAssetsPath(std::string_view path);
std::string FileName(std::string_view path);  // the part after the last "/"
// Returns the parts before and after the last "/". Without a "/", the first part is empty. Both are empty if
// the path has fewer than two characters.
std::pair<std::string, std::string> SeparatePath(std::string_view path);

}  // namespace base::data_utils
