#include "features/tournaments/wire/requests.h"

#include "base/number_text.h"
#include "base/text_list.h"
#include "features/tournaments/wire/constants.h"

namespace tournaments {

engine::Headers BuildHeaders(const HeadersInfo& info, const Sender& sender,
                             const std::optional<std::string>& body) {
  engine::Headers headers;
  const auto add = [&](const char* name, std::string_view value) {
    if (!value.empty()) headers.emplace(name, value);
  };
  add("X-Vard-Euid", info.authToken);
  add("X-Vard-Eaid", sender.AppId);
  add("X-Vard-Version", sender.AppVersion);
  add("user-agent", sender.AppId + "/" + sender.AppVersion);
  add("X-Vard-Ab", base::Join(sender.ActualGroups, ","));
  add(Constants::StateHeader, info.lastState);
  if (info.reason != RequestReason::empty) add("X-Vard-Action", base::NameOf(info.reason));
  add("X-Vard-Tournament", info.tournamentId);
  if (info.lastErrorCode > 0)
    add("X-Vard-Last-Error", std::to_string(info.lastErrorCode) + (info.lastErrorMessage.empty() ? "" : ",") +
                                 info.lastErrorMessage);
  if (body) {
    add("Content-Type", "application/json");
    add("X-Vard-Hash", Signature(info.lastState, *body, info.authToken, sender.HashPrefix, sender.AppId));
  }
  return headers;
}

std::optional<std::int64_t> RetrieveLongHeader(const engine::Headers& headers, std::string_view name) {
  return base::ParseNumber<std::int64_t>(engine::GetHeaderValue(headers, name));
}

}  // namespace tournaments
