// The parts of a request to the tournament server: level results, headers and the signature.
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
  std::int64_t time = 0;  // server time in Unix seconds
  int score = 0;

  friend bool operator==(const TournamentsGameRequest&, const TournamentsGameRequest&) = default;
};

// Why a request is sent. The reason is sent in a header, except for `empty`, which is used for polls and for
// requests that only ask for the time.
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
  // The state from the last accepted response, or "lost" if there is no such state although a tournament has
  // ended.
  std::string lastState;
  RequestReason reason = RequestReason::empty;
  std::string tournamentId;
  int lastErrorCode = -1;
  std::string lastErrorMessage;
};

struct ClientInfo {
  std::string AppId;
  std::string AppVersion;
  std::vector<std::string> ActualGroups;
  std::string HashPrefix;  // salt for the signature, which the server also knows
};

// Returns the signature of a request. `body` is the text before compression.
inline std::string Signature(const std::string& state, const std::string& body, const std::string& token,
                             const std::string& salt, const std::string& appId) {
  return core::GetHashDefaultEncoding(state + body + token + salt + appId, core::HashAlgorithmType::SHA256);
}

// Builds the headers of a request. Adds a signature if there is a body, even an empty one. Leaves out headers
// without a value.
engine::Headers BuildHeaders(const HeadersInfo& headersInfo, const ClientInfo& clientInfo,
                             const std::optional<std::string>& body);

std::optional<std::int64_t> RetrieveLongHeader(const engine::Headers& headers, std::string_view name);

}  // namespace tournaments

template <>
struct core::JsonRecord<tournaments::TournamentsGameRequest> {
  using T = tournaments::TournamentsGameRequest;
  static constexpr std::tuple Fields{JsonField{"time", &T::time}, JsonField{"score", &T::score}};
};
