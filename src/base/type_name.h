// The name of a type, for logs and layouts.
#pragma once

#include <string>
#include <typeinfo>

namespace base {

// Without its namespaces: "Button".
std::string PlainName(const std::type_info& type);

}  // namespace base
