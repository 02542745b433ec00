#include "engine/scene/types.h"

#include <stdexcept>

#include "engine/scene/component.h"

namespace engine {

void Types::Add(const TypeInfo& type, std::string name, std::vector<const TypeInfo*> bases) {
  if (!_byName.emplace(name, &type).second)
    throw std::logic_error("The component type " + name + " is registered twice.");
  _names[&type] = std::move(name);
  _bases[&type] = std::move(bases);
}

const TypeInfo* Types::Find(std::string_view name) const {
  const auto found = _byName.find(std::string(name));
  return found == _byName.end() ? nullptr : found->second;
}

std::string_view Types::NameOf(const TypeInfo& type) const {
  const auto found = _names.find(&type);
  return found == _names.end() ? std::string_view(type.name) : found->second;
}

bool Types::Is(const TypeInfo& type, const TypeInfo& base) const {
  if (&type == &base) return true;
  const auto found = _bases.find(&type);
  if (found == _bases.end()) return false;
  for (const TypeInfo* directBase : found->second)
    if (Is(*directBase, base)) return true;
  return false;
}

}  // namespace engine
