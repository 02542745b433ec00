// What the client sends: the games in a request's body, its headers, and the signature over both.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/enum_names.h"
#include "core/json/json.h"
#include "core/saves/hash_utils.h"
#include "engine/web/web.h"

namespace tournaments {

struct TournamentsGameRequest {
  std::int64_t time = 0;  // Unix seconds of the server
  int score = 0;

  friend bool operator==(const TournamentsGameRequest&, const TournamentsGameRequest&) = default;
};

// `empty`, of a poll and of the question for the time, is not sent.
enum class RequestReason { empty = 0, click = 1, game = 2, upgrade = 3, relogin = 4, session = 5 };
constexpr auto NamesOf(RequestReason) {
  using enum RequestReason;
  return base::EnumNames<RequestReason>({{empty, "empty"},
                                         {click, "click"},
                                         {game, "game"},
                                         {upgrade, "upgrade"},
                                         {relogin, "relogin"},
                                         {session, "session"}});
}

struct AuthUserInfo {
  std::string name;
  std::string token;
};

struct HeadersInfo {
  std::string authToken;
  std::string lastState;  // of the last reply that was taken
  RequestReason reason = RequestReason::empty;
  std::string tournamentId;
  int lastErrorCode = -1;
  std::string lastErrorMessage;
};

struct Sender {
  std::string AppId;
  std::string AppVersion;
  std::vector<std::string> ActualGroups;
  std::string HashPrefix;  // the salt, which the server knows too
};

// `body` is the text before it is packed.
inline std::string Signature(const std::string& state, const std::string& body, const std::string& token,
                             const std::string& salt, const std::string& appId) {
  return core::GetHashDefaultEncoding(state + body + token + salt + appId, core::HashAlgorithmType::SHA256);
}

// With a body, also an empty one, they are signed. Empty values are left out.
engine::Headers BuildHeaders(const HeadersInfo& info, const Sender& sender,
                             const std::optional<std::string>& body);

std::optional<std::int64_t> RetrieveLongHeader(const engine::Headers& headers, std::string_view name);

}  // namespace tournaments

template <>
struct core::JsonRecord<tournaments::TournamentsGameRequest> {
  using T = tournaments::TournamentsGameRequest;
  static constexpr std::tuple Fields{JsonField{"time", &T::time}, JsonField{"score", &T::score}};
};
