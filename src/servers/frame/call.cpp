#include "servers/frame/call.h"

#include <algorithm>

#include "base/number_text.h"
#include "base/text.h"

namespace servers {

// --- responses

Response Response::WithHeader(std::string name, std::string value) && {
  headers.insert_or_assign(std::move(name), std::move(value));
  return std::move(*this);
}

Response Response::WithHeader(std::string name, std::int64_t value) && {
  return std::move(*this).WithHeader(std::move(name), std::to_string(value));
}

void Require(bool condition, std::string reason, int status) {
  if (!condition) throw RequestError{status, std::move(reason)};
}

Response TextResponse(std::string_view text, int status) {
  return {status, {{"Content-Type", "text/plain"}}, {text.begin(), text.end()}};
}

Response JsonTextResponse(std::string_view json) {
  return TextResponse(json).WithHeader("Content-Type", "application/json");
}

Response NotFound() {
  return TextResponse("not found", 404);
}

Response NotModified() {
  return {.status = 304};
}

// The tag has no quotation marks, unlike a standard ETag, because the game refuses to send headers that
// contain them.
Response Call::RespondIfChanged(Response response, std::string header) const {
  const std::string tag =
      response.file.empty() ? base::MakeContentTag(response.body) : base::MakeContentTag(response.file);
  response.headers.insert_or_assign(std::move(header), tag);
  if (Header("If-None-Match") != tag) return response;
  return {.status = 304, .headers = std::move(response.headers)};
}

Response Call::MakeTimestampResponse() const {
  return TextResponse(std::to_string(Seconds())).WithHeader("X-Vard-Time", Seconds());
}

// --- request

std::string Call::RequireHeader(std::string_view name) const {
  std::string value = Header(name);
  Require(!value.empty(), "the header " + std::string(name) + " is missing");
  return value;
}

void Call::RequireHeaders(std::initializer_list<std::string_view> names) const {
  for (const std::string_view name : names) RequireHeader(name);
}

std::int64_t Call::RequireNumberHeader(std::string_view header) const {
  const auto number = base::ParseExactNumber<std::int64_t>(RequireHeader(header));
  Require(number.has_value(), "the header " + std::string(header) + " must contain a number");
  return *number;
}

std::string Call::RequireQueryParameter(const std::string& name) const {
  Require(query.contains(name), "the parameter " + name + " is missing");
  return query.at(name);
}

// --- files, addresses and stored data

std::vector<std::string> Call::Cdns(std::string_view suffix) const {
  return {root + "/cdn" + std::string(suffix)};
}

base::Path Call::StateFile(std::string_view name) const {
  constexpr std::size_t MaxNameLength = 200;
  const auto isAllowed = [](char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '-' || c == '_' || c == '/';
  };
  const auto file = base::JoinPathSafely(stateFolder, std::string(name) + ".json");
  const bool hasValidLength = !name.empty() && name.size() <= MaxNameLength;
  Require(file && hasValidLength && std::ranges::all_of(name, isAllowed), "the id is invalid");
  return *file;
}

void Call::SaveText(std::string_view name, std::string_view text) const {
  const base::Path file = StateFile(name);
  Require(base::WriteFileSafely(file, text), "could not write the stored data", InternalError);
}

}  // namespace servers
