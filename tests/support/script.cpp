/*
 * Turns the text of a configuration into JSON and lays changes over it recursively, returning new
 * values without touching its arguments.
 */
#include "tests/support/script.h"

#include <algorithm>
#include <stdexcept>

#include "base/text.h"

namespace test {

core::Json ParseConfig(std::string_view text) {
  if (text.empty()) return core::Json::Object();
  std::string withoutComments;
  for (const std::string& line : base::Split(text, '\n')) {
    // A line with only spaces has no such character. Using its size instead of npos keeps
    // `compare` in range, since a start beyond the end would throw.
    const std::size_t indentation = std::min(line.find_first_not_of(' '), line.size());
    const bool isComment = line.compare(indentation, 2, "//") == 0;
    if (!isComment) withoutComments += line + '\n';
  }
  std::string error;
  const auto config = core::Json::Parse(base::ReplaceInvalidUtf8(std::move(withoutComments)), &error);
  if (!config) throw std::runtime_error("a configuration is not valid JSON: " + error);
  return *config;
}

// Merging {"a": {"b": 5}} into {"a": {"b": 1, "c": 2}} gives {"a": {"b": 5, "c": 2}}.
core::Json MergeConfig(const core::Json& config, const core::Json& changes) {
  if (!changes.IsObject()) return changes;
  core::Json::Object members = config.Members();
  for (const auto& [name, newValue] : changes.Members()) {
    const auto member = std::ranges::find(members, name, &core::Json::Object::value_type::first);
    if (member == members.end())
      members.emplace_back(name, newValue);
    else
      member->second = MergeConfig(member->second, newValue);
  }
  return members;
}

}  // namespace test
