/*
 * Turns the compiler's type names into readable ones.
 */
#include "core/services/type_key.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace core {

std::string TypeKey::Name() const {
  int status = 0;
  // The demangled name is allocated with malloc(), so std::free must release it. It is null if
  // demangling fails.
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(_index.name(), nullptr, nullptr, &status), std::free);
  return name ? name.get() : _index.name();
}

std::string TypeKey::ShortName() const {
  const std::string name = Name();
  // Searches backwards from the first '<' to skip any "::" in template arguments:
  // "game::Box<core::Item>" becomes "Box<core::Item>". Without a '<', the whole name is searched.
  const std::size_t end = name.rfind("::", name.find('<'));
  return end == std::string::npos ? name : name.substr(end + 2);
}

}  // namespace core
