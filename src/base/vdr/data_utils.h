// Parts of paths, as the makers of content packages ask for them.
#pragma once

#include <string>
#include <string_view>
#include <utility>

namespace base::data_utils {

std::string GetDirectoryName(std::string_view path);  // the last part of a folder's path
std::string ToAssetsPath(std::string_view path);      // from the first "Assets/" on; all of it without one
std::string FileName(std::string_view path);          // behind the last "/"
// Before and behind the last "/"; without one all of it stands behind.
std::pair<std::string, std::string> SeparatePath(std::string_view path);

}  // namespace base::data_utils
