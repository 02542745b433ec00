#include "base/vdr/data_utils.h"

namespace base::data_utils {

std::string GetDirectoryName(std::string_view path) {
  while (path.ends_with('/')) path.remove_suffix(1);
  return std::string(path.substr(path.rfind('/') + 1));
}

std::string ToAssetsPath(std::string_view path) {
  const std::size_t start = path.find("Assets/");
  return std::string(start == std::string_view::npos ? path : path.substr(start));
}

std::string FileName(std::string_view path) {
  return SeparatePath(path).second;
}

std::pair<std::string, std::string> SeparatePath(std::string_view path) {
  if (path.size() < 2) return {};
  const std::size_t lastSlash = path.rfind('/');
  if (lastSlash == std::string_view::npos) return {"", std::string(path)};
  return {std::string(path.substr(0, lastSlash)), std::string(path.substr(lastSlash + 1))};
}

}  // namespace base::data_utils
