// One request as a service sees it, with all that it needs for its answer. A service is one function:
//
//   Answer ServeScores(Call& call) {
//     if (!call.Is(Method::Post, "/api/v1/scores")) return NotFound();
//     const std::string user = call.NeedHeader("x-vard-euid");
//     auto best = call.Load<Best>(user);
//     best.Score = std::max(best.Score, call.JsonBody<Result>().Score);
//     call.Save(user, best);
//     return JsonAnswer(best);
//   }
//
// Services are strict, so that a wrong client fails its tests: what `Need`s something and doesn't find it
// ends the call with 400. Only a state that the client keeps for them counts as none when it is damaged:
// refused, it would come again for ever. They know nothing of the running game and never ask its clock or its
// random numbers.
#pragma once

#include <map>
#include <string>

#include "core/json/json.h"
#include "engine/web/web.h"
#include "serialization/serializer.h"
#include "servers/frame/served_files.h"

namespace servers {

using engine::Method;

struct Answer {
  int status = 200;
  engine::Headers headers;
  base::Bytes body;
  base::Path file;  // in the place of the body

  Answer With(std::string name, std::string value) &&;
  Answer With(std::string name, std::int64_t value) &&;
};

// Thrown from anywhere in a service; the client gets the status, and the reason as the body.
struct Refusal {
  int status;
  std::string reason;
};
void Need(bool isSo, std::string reason, int status = 400);

Answer TextAnswer(std::string_view text, int status = 200);
Answer NotFound();
Answer NotModified();
Answer JsonTextAnswer(std::string_view json);
template <class T>  // a core::Json, or what has a JsonRecord
Answer JsonAnswer(const T& value) {
  return JsonTextAnswer(core::ToJson(value));
}
template <class T>  // what has a serialization::Record
Answer RecordAnswer(const T& record) {
  return {.headers = {{"Content-Type", "application/octet-stream"}},
          .body = serialization::Serialize(record).value()};
}

struct Call {
  // --- the request
  Method method = Method::Get;
  std::string path;  // below the service's prefix, decoded: "/api/v1/awards"
  std::map<std::string, std::string> query;
  engine::Headers headers;
  base::Bytes body;  // unpacked, when the headers say that it came as gzip

  bool Is(Method how, std::string_view what) const { return method == how && path == what; }
  std::string Header(std::string_view name) const { return HeaderOf(headers, name); }  // empty when missing
  std::string NeedHeader(std::string_view name) const;
  void NeedHeaders(std::initializer_list<std::string_view> names) const;
  std::int64_t NeedNumber(std::string_view header) const;
  std::string NeedQuery(const std::string& name) const;
  template <class T = core::Json>
  T JsonBody() const;
  template <class T>
  T RecordBody() const;

  // --- the world
  base::DateTime now;       // the true time, UTC, whatever the device's clock says
  const core::Json& offer;  // the section "server" of the configuration
  const ServedFiles& files;
  std::string root;  // under which the client reaches the servers

  std::int64_t Seconds() const { return base::ToUnixTimestamp(now); }
  // Bases of `files`. With "/" for clients that put a path right behind them.
  std::vector<std::string> Cdns(std::string_view ending = "") const;

  // --- what the service remembers, as JSON under a name such as a user's id; it is on the disk when Save
  // returns. A name of other than letters, digits, "-", "_" and "/" is refused.
  base::Path stateFolder;

  template <class T = core::Json>
  T Load(std::string_view name) const;  // a new T when there is nothing
  template <class T>
  void Save(std::string_view name, const T& state) const {
    SaveText(name, core::ToJson(state));
  }

  // --- answers
  // The answer with the tag of its body in `header`; 304 when the client has sent that tag as If-None-Match.
  Answer Tagged(Answer answer, std::string header = "ETag") const;
  Answer Timestamp() const;  // Seconds(), as the body and as X-Vard-Time

 private:
  base::Path StateFile(std::string_view name) const;
  void SaveText(std::string_view name, std::string_view text) const;
};

template <class T>
T Call::JsonBody() const {
  std::string error;
  auto value = core::FromJson<T>(base::AsText(body), &error);
  Need(value.has_value(), "the body is not the expected JSON: " + error);
  return *std::move(value);
}

template <class T>
T Call::RecordBody() const {
  auto record = serialization::TryDeserialize<T>(body);
  Need(record.has_value(), "the body is no " + std::string(serialization::Record<T>::Info.name));
  return *std::move(record);
}

template <class T>
T Call::Load(std::string_view name) const {
  const base::Path file = StateFile(name);
  const auto text = base::ReadText(file);
  Need(text || !base::FileExists(file), "the state cannot be read", 500);
  std::string error;
  auto state = text ? core::FromJson<T>(*text, &error) : std::nullopt;
  if (text && !state) base::KeepBrokenFile(file, error);
  return std::move(state).value_or(T{});
}

}  // namespace servers
