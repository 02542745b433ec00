// Finds the name of a type, for logs and layouts.
#pragma once

#include <string>
#include <typeinfo>

namespace base {

// Returns the name without its namespaces, for example "Button".
std::string UnqualifiedName(const std::type_info& type);

}  // namespace base
