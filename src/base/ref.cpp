/*
 * Builds the exception text for an empty reference, taking the type from the function's signature:
 * "[with T = Text]" gives "Text".
 */
#include "base/ref.h"

#include <stdexcept>
#include <string>
#include <string_view>

namespace base {

void ThrowEmptyRef(const char* function) {
  std::string_view type = function;
  if (const std::size_t start = type.find("T = "); start != std::string_view::npos)
    type = type.substr(start + 4, type.find_first_of(";]", start) - start - 4);
  throw std::logic_error("An empty reference to " + std::string(type) + " was used.");
}

}  // namespace base
