#include "base/vdr/vdr_content.h"

#include <algorithm>
#include <climits>
#include <nlohmann/json.hpp>

namespace base {

using Json = nlohmann::json;

void to_json(Json& json, const VdrContentCategory& folder) {
  json = {{"category", folder.category}, {"count", folder.count}};
}

// Reads the count as a double and clamps it, because the JSON library doesn't check whether a number fits
// into an int.
void from_json(const Json& json, VdrContentCategory& folder) {
  folder.category = json.value("category", "");
  folder.count = static_cast<int>(std::clamp<double>(json.value("count", 0.0), 0, INT_MAX));
}

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(VdrContentResource, name, path)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(VdrContentData, package_name, compress, categories, resources)

std::string VdrContentData::ToJson() const {
  return Json(*this).dump(-1, ' ', false, Json::error_handler_t::replace);
}

std::optional<VdrContentData> VdrContentData::FromJson(std::string_view text) {
  const Json json = Json::parse(text, nullptr, false);
  if (!json.is_object()) return std::nullopt;
  try {
    return json.get<VdrContentData>();
  } catch (const Json::exception&) {  // a value has the wrong type
    return std::nullopt;
  }
}

}  // namespace base
