#include "tests/support/script.h"

#include <algorithm>
#include <stdexcept>

#include "base/text.h"

namespace test {

core::Json ParseConfig(std::string_view text) {
  if (text.empty()) return core::Json::Object();
  std::string plain;
  for (const std::string& line : base::Split(text, '\n'))
    if (const std::size_t first = line.find_first_not_of(' ');
        first == line.npos || line.compare(first, 2, "//") != 0)
      plain += line + '\n';
  std::string error;
  const auto script = core::Json::Parse(base::ReplaceInvalidUtf8(std::move(plain)), &error);
  if (!script) throw std::runtime_error("a configuration is not valid JSON: " + error);
  return *script;
}

core::Json MergeConfig(const core::Json& below, const core::Json& above) {
  if (!above.IsObject()) return above;
  core::Json::Object members = below.Members();
  for (const auto& [name, value] : above.Members()) {
    const auto old = std::ranges::find(members, name, &core::Json::Object::value_type::first);
    if (old == members.end())
      members.emplace_back(name, value);
    else
      old->second = MergeConfig(old->second, value);
  }
  return members;
}

}  // namespace test
