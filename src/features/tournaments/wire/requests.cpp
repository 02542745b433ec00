/*
 * Turns what the client knows about itself and the last exchange into the headers of a tournament
 * request, and reads whole numbers back from headers. Values pass through one filter that drops
 * empty ones.
 */
#include "features/tournaments/wire/requests.h"

#include "base/number_text.h"
#include "base/text.h"
#include "features/tournaments/wire/constants.h"

namespace tournaments {

namespace {
// Code 404 with the message "no route" gives "404,no route", and without a message just "404".
// Zero and negative codes, such as the initial −1, give an empty text, so the header is left out.
std::string FormatLastError(const HeadersInfo& headersInfo) {
  if (headersInfo.lastErrorCode <= 0) return {};
  const std::string code = std::to_string(headersInfo.lastErrorCode);
  return headersInfo.lastErrorMessage.empty() ? code : code + "," + headersInfo.lastErrorMessage;
}
}  // namespace

engine::Headers BuildHeaders(const HeadersInfo& headersInfo, const ClientInfo& clientInfo,
                             const std::optional<std::string>& body) {
  engine::Headers headers;
  const auto addIfNotEmpty = [&](const char* name, std::string_view value) {
    if (!value.empty()) headers.emplace(name, value);
  };
  addIfNotEmpty("X-Vard-Euid", headersInfo.authToken);
  addIfNotEmpty("X-Vard-Eaid", clientInfo.AppId);
  addIfNotEmpty("X-Vard-Version", clientInfo.AppVersion);
  // The slash keeps this value from ever being empty, so this header is sent even without an id or
  // version.
  addIfNotEmpty("user-agent", clientInfo.AppId + "/" + clientInfo.AppVersion);
  addIfNotEmpty("X-Vard-Ab", base::Join(clientInfo.ActualGroups, ","));
  addIfNotEmpty(Constants::StateHeader, headersInfo.lastState);
  // Needs its own check, because this value's name is the text "empty", which the filter would let
  // through.
  if (headersInfo.reason != RequestReason::empty)
    addIfNotEmpty("X-Vard-Action", base::NameOf(headersInfo.reason));
  addIfNotEmpty("X-Vard-Tournament", headersInfo.tournamentId);
  addIfNotEmpty("X-Vard-Last-Error", FormatLastError(headersInfo));
  if (body) {
    addIfNotEmpty("Content-Type", "application/json");
    addIfNotEmpty("X-Vard-Hash", Signature(headersInfo.lastState, *body, headersInfo.authToken,
                                           clientInfo.HashPrefix, clientInfo.AppId));
  }
  return headers;
}

std::optional<std::int64_t> RetrieveLongHeader(const engine::Headers& headers, std::string_view name) {
  return base::ParseNumber<std::int64_t>(engine::GetHeaderValue(headers, name));
}

}  // namespace tournaments
