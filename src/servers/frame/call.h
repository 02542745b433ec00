// A request to a simulated server, with everything that a service needs to respond to it. A service is a
// function such as this one:
//
//   Response ServeScores(Call& call) {
//     if (!call.Is(Method::Post, "/api/v1/scores")) return NotFound();
//     const std::string user = call.RequireHeader("x-vard-euid");
//     auto best = call.Load<Best>(user);
//     best.Score = std::max(best.Score, call.ParseJsonBody<Result>().Score);
//     call.Save(user, best);
//     return JsonResponse(best);
//   }
//
// Services check requests strictly, so that tests find errors in the game's clients. If a condition is false,
// Require() throws a RequestError, and the client receives an error status.
//
// But they accept damaged state tokens. The client sends the token from the last response with its next
// request, so rejecting a damaged one would lock the client out forever.
//
// Services can also run in a separate program, so they must not use the game's clock or random numbers.
#pragma once

#include <map>
#include <string>

#include "core/json/json.h"
#include "engine/web/web.h"
#include "serialization/serializer.h"
#include "servers/frame/served_files.h"

namespace servers {

using engine::Method;

struct Response {
  int status = 200;
  engine::Headers headers;
  base::Bytes body;
  base::Path file;  // if set, its content is sent instead of `body`

  Response WithHeader(std::string name, std::string value) &&;
  Response WithHeader(std::string name, std::int64_t value) &&;
};

// HTTP statuses that services use to reject requests.
enum RejectionStatus {
  BadRequest = 400,
  Forbidden = 403,
  MethodNotAllowed = 405,
  BodyTooLarge = 413,
  UnsupportedContentType = 415,
  InternalError = 500,
  DiskFull = 507
};

// Thrown by a service to reject a request. The client receives `status`, with `reason` as the response body.
struct RequestError {
  int status;
  std::string reason;
};
void Require(bool condition, std::string reason, int status = BadRequest);

Response TextResponse(std::string_view text, int status = 200);
Response NotFound();
Response NotModified();
Response JsonTextResponse(std::string_view json);
template <class T>  // `T` is core::Json or has a core::JsonRecord.
Response JsonResponse(const T& value) {
  return JsonTextResponse(core::ToJson(value));
}
template <class T>  // `T` has a serialization::Record.
Response BinaryResponse(const T& record) {
  return {.headers = {{"Content-Type", "application/octet-stream"}},
          .body = serialization::Serialize(record).value()};
}

struct Call {
  // --- request
  Method method = Method::Get;
  std::string path;  // decoded, without the service's prefix, such as "/api/v1/awards"
  std::map<std::string, std::string> query;
  engine::Headers headers;
  base::Bytes body;  // decompressed if the client sent it as gzip

  bool Is(Method expectedMethod, std::string_view expectedPath) const {
    return method == expectedMethod && path == expectedPath;
  }
  // Returns "" if the header is missing.
  std::string Header(std::string_view name) const { return GetHeaderValue(headers, name); }
  std::string RequireHeader(std::string_view name) const;
  void RequireHeaders(std::initializer_list<std::string_view> names) const;
  std::int64_t RequireNumberHeader(std::string_view header) const;
  std::string RequireQueryParameter(const std::string& name) const;
  template <class T = core::Json>
  T ParseJsonBody() const;
  template <class T>
  T ParseRecordBody() const;

  // --- files, addresses and stored data
  base::DateTime now;  // server time, UTC; independent of the device clock
  // The settings of all services, from the section "server" in native.json.
  const core::Json& serviceSettings;
  const ServedFiles& files;
  std::string root;  // the address at which clients reach the servers

  std::int64_t Seconds() const { return base::ToUnixTimestamp(now); }
  // Returns the base addresses for downloading `files`. Pass "/" as `suffix` for clients that don't add a
  // slash themselves.
  std::vector<std::string> Cdns(std::string_view suffix = "") const;

  // Contains the data that the service stores, for example one JSON file per user. Names may only contain
  // letters, digits, "-", "_" and "/".
  base::Path stateFolder;

  // Returns a default-constructed T if nothing is stored or the file is damaged.
  template <class T = core::Json>
  T Load(std::string_view name) const;
  template <class T>
  void Save(std::string_view name, const T& state) const {
    SaveText(name, core::ToJson(state));
  }

  // --- responses
  // Adds a version tag for the response as `header`. Returns the status 304 without a body if the client
  // already has this version.
  Response RespondIfChanged(Response response, std::string header = "ETag") const;
  Response MakeTimestampResponse() const;  // server time as the body and as X-Vard-Time

 private:
  base::Path StateFile(std::string_view name) const;
  void SaveText(std::string_view name, std::string_view text) const;
};

template <class T>
T Call::ParseJsonBody() const {
  std::string error;
  auto value = core::FromJson<T>(base::AsText(body), &error);
  Require(value.has_value(), "the body isn't the expected JSON: " + error);
  return *std::move(value);
}

template <class T>
T Call::ParseRecordBody() const {
  auto record = serialization::TryDeserialize<T>(body);
  Require(record.has_value(), "the body isn't a valid " + std::string(serialization::Record<T>::Info.name));
  return *std::move(record);
}

template <class T>
T Call::Load(std::string_view name) const {
  const base::Path file = StateFile(name);
  const auto text = base::ReadText(file);
  Require(text || !base::FileExists(file), "could not read the stored data", InternalError);
  std::string error;
  auto state = text ? core::FromJson<T>(*text, &error) : std::nullopt;
  if (text && !state) base::RenameDamagedFile(file, error);
  return std::move(state).value_or(T{});
}

}  // namespace servers
