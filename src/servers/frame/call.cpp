#include "servers/frame/call.h"

#include <algorithm>

#include "base/number_text.h"
#include "base/text.h"

namespace servers {

// --- responses

Answer Answer::With(std::string name, std::string value) && {
  headers.insert_or_assign(std::move(name), std::move(value));
  return std::move(*this);
}

Answer Answer::With(std::string name, std::int64_t value) && {
  return std::move(*this).With(std::move(name), std::to_string(value));
}

void Need(bool condition, std::string reason, int status) {
  if (!condition) throw Refusal{status, std::move(reason)};
}

Answer TextAnswer(std::string_view text, int status) {
  return {status, {{"Content-Type", "text/plain"}}, {text.begin(), text.end()}};
}

Answer JsonTextAnswer(std::string_view json) {
  return TextAnswer(json).With("Content-Type", "application/json");
}

Answer NotFound() {
  return TextAnswer("there is no such thing", 404);
}

Answer NotModified() {
  return {.status = 304};
}

// The tag has no quotation marks, because clients refuse to send headers that contain them.
Answer Call::Tagged(Answer answer, std::string header) const {
  const std::string tag =
      answer.file.empty() ? base::MakeContentTag(answer.body) : base::MakeContentTag(answer.file);
  answer.headers.insert_or_assign(std::move(header), tag);
  if (Header("If-None-Match") != tag) return answer;
  return {.status = 304, .headers = std::move(answer.headers)};
}

Answer Call::Timestamp() const {
  return TextAnswer(std::to_string(Seconds())).With("X-Vard-Time", Seconds());
}

// --- request

std::string Call::NeedHeader(std::string_view name) const {
  std::string value = Header(name);
  Need(!value.empty(), "the header " + std::string(name) + " is missing");
  return value;
}

void Call::NeedHeaders(std::initializer_list<std::string_view> names) const {
  for (const std::string_view name : names) NeedHeader(name);
}

std::int64_t Call::NeedNumber(std::string_view header) const {
  const auto number = base::ParseExactNumber<std::int64_t>(NeedHeader(header));
  Need(number.has_value(), "the header " + std::string(header) + " is no number");
  return *number;
}

std::string Call::NeedQuery(const std::string& name) const {
  Need(query.contains(name), "the parameter " + name + " is missing");
  return query.at(name);
}

// --- files, addresses and stored data

std::vector<std::string> Call::Cdns(std::string_view ending) const {
  return {root + "/cdn" + std::string(ending)};
}

base::Path Call::StateFile(std::string_view name) const {
  const auto isPlain = [](char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '-' || c == '_' || c == '/';
  };
  const auto file = base::JoinPathSafely(stateFolder, std::string(name) + ".json");
  Need(file && !name.empty() && name.size() <= 200 && std::ranges::all_of(name, isPlain),
       "no such id can exist");
  return *file;
}

void Call::SaveText(std::string_view name, std::string_view text) const {
  const base::Path file = StateFile(name);
  Need(base::WriteFileSafely(file, text), "the state cannot be written", 500);
}

}  // namespace servers
