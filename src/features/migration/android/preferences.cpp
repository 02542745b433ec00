#include "features/migration/android/preferences.h"

#include <pugixml.hpp>

#include "base/number_text.h"

namespace migration {

PrefUtils::PrefUtils(const base::Path& folder, std::string_view name) {
  const auto text = base::ReadText(folder / "shared_prefs" / (std::string(name) + ".xml"));
  pugi::xml_document document;
  _exists = text.has_value();
  if (!text || !document.load_buffer(text->data(), text->size())) return;
  for (const pugi::xml_node entry : document.child("map").children())
    _entries[entry.attribute("name").value()] = entry.attribute("value").as_string(entry.child_value());
}

std::string PrefUtils::GetString(const std::string& key, std::string defaultValue) const {
  const auto entry = _entries.find(key);
  return entry == _entries.end() ? defaultValue : entry->second;
}

bool PrefUtils::GetBoolean(const std::string& key, bool defaultValue) const {
  return GetString(key, defaultValue ? "true" : "false") == "true";
}

int PrefUtils::GetInt(const std::string& key, int defaultValue) const {
  return base::ParseNumber<int>(GetString(key)).value_or(defaultValue);
}

std::int64_t PrefUtils::GetLong(const std::string& key, std::int64_t defaultValue) const {
  return base::ParseNumber<std::int64_t>(GetString(key)).value_or(defaultValue);
}

}  // namespace migration
