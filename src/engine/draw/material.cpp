/*
 * Looks values up by name in two separate maps and counts changes in _version. Reading a missing
 * name returns the fallback and adds no entry.
 */
#include "engine/draw/material.h"

namespace engine {

float Material::Get(std::string_view name, float fallback) const {
  const auto found = _numbers.find(name);
  return found == _numbers.end() ? fallback : found->second;
}

void Material::Set(std::string_view name, float value) {
  // A new name counts as a change, whatever its value. Storing an equal value again leaves the
  // version alone.
  const auto [entry, isNew] = _numbers.try_emplace(std::string(name), value);
  if (!isNew && entry->second == value) return;
  entry->second = value;
  ++_version;
}

Colour Material::GetColour(std::string_view name, Colour fallback) const {
  const auto found = _colours.find(name);
  return found == _colours.end() ? fallback : found->second;
}

void Material::SetColour(std::string_view name, Colour colour) {
  const auto [entry, isNew] = _colours.try_emplace(std::string(name), colour);
  if (!isNew && entry->second == colour) return;
  entry->second = colour;
  ++_version;
}

}  // namespace engine
